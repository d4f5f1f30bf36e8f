import { calculateBridgeInfo } from "../bridge/bridgeInfo";
import { withdrawButtonOf } from "./withdrawForm";

const evmAddress = "0x833589fcd6edb6e08f4c7c32d4f71b54bda02913";
const solanaAddress = "EPjFWdd5AufqSSqeM2qN1xzybapC8G4wEGGkZwyTDt1v";

/** Withdraws USDC from Base, with 100 on Base and 50 on Solana. */
function button({
  amount = "10",
  walletAddress = evmAddress,
  base = "100",
  solana = "50",
  balance = base ? `${base}.00` : "--",
}: {
  amount?: string;
  walletAddress?: string;
  base?: string | null;
  solana?: string | null;
  balance?: string;
}) {
  const balances = { baseBalanceUsd: base ?? undefined, solanaBalanceUsd: solana ?? undefined };
  const spending = { chainId: "base-sepolia", isUsdc: true, amount } as const;
  const { action, isEnabled } = withdrawButtonOf({
    amount,
    walletAddress,
    network: "EVM",
    balance,
    isUsdc: true,
    bridge: calculateBridgeInfo(spending, balances),
  });
  return isEnabled ? action : `${action}, off`;
}

test.each([
  [{}, "continue"],
  [{ amount: "" }, "continue, off"],
  [{ walletAddress: "" }, "continue, off"],
  [{ walletAddress: solanaAddress }, "continue, off"],
  [{ walletAddress: `${evmAddress} ` }, "continue, off"],
  // An amount of nothing is reported when the button is pressed.
  [{ amount: "0" }, "continue"],
  [{ amount: "120", walletAddress: "" }, "move"],
  [{ amount: "149.999" }, "insufficient, off"],
  [{ amount: "151" }, "insufficient, off"],
  // Without a Solana account the Base balance can still be spent.
  [{ solana: "0" }, "continue"],
  [{ solana: null }, "continue"],
  [{ solana: null, amount: "120" }, "continue, off"],
  [{ base: null }, "continue, off"],
  [{ balance: "--" }, "continue, off"],
])("with 100 USDC on Base and 50 on Solana, %j gives '%s'", (form, expected) => {
  expect(button(form)).toBe(expected);
});

test.each([
  ["1.5", "2", "continue"],
  ["2.1", "2", "insufficient"],
  ["2.1", "--", "continue"],
])(
  "%s of another token, when %s are there, never asks for a move: %s",
  (amount, balance, action) => {
    const form = { amount, balance, walletAddress: solanaAddress, network: "SOLANA" } as const;
    const bridge = { needsBridge: false, insufficientTotal: false };
    const answer = withdrawButtonOf({ ...form, isUsdc: false, bridge });
    expect(answer).toEqual({ action, isEnabled: action === "continue" && balance !== "--" });
  },
);
