import {
  calculateBridgeInfo,
  computeMaxSpendableUsdc,
  type BridgeInfo,
  type UsdcBalances,
} from "./bridgeInfo";
import { maxAmountOf } from "./maxAmount";
import { pendingTransferOf } from "./pendingTransfer";

const balances = (base: string | null, solana: string | null): UsdcBalances => ({
  baseBalanceUsd: base ?? undefined,
  solanaBalanceUsd: solana ?? undefined,
});
const spend = (amount: string, held: UsdcBalances, chainId: "base" | "solana" = "base") =>
  calculateBridgeInfo(
    { chainId: chainId === "base" ? "base-sepolia" : "solana-devnet", isUsdc: true, amount },
    held,
  );

const enough: BridgeInfo = { needsBridge: false, insufficientTotal: false };
const tooMuch: BridgeInfo = { needsBridge: false, insufficientTotal: true };
const feeTooMuch: BridgeInfo = { needsBridge: true, insufficientTotal: true };
const unknown: BridgeInfo = { ...enough, isUnknown: true };

test.each<[string, UsdcBalances, BridgeInfo]>([
  ["", balances("10", "50"), enough],
  ["0", balances("10", "50"), enough],
  ["-1", balances("10", "50"), enough],
  ["--", balances("10", "50"), enough],
  ["10", balances("10", "50"), enough],
  ["60", balances("10", "50"), feeTooMuch],
  ["61", balances("10", "50"), tooMuch],
  ["20", balances("10", "10"), feeTooMuch],
  // A sufficient balance on the chosen chain is enough, even if the other one is unknown.
  ["10", balances("100", null), enough],
  ["10.01", balances("10", null), unknown],
  ["10", balances(null, "100"), unknown],
])("spending %s with %j", (amount, held, answer) => {
  expect(spend(amount, held)).toEqual(answer);
});

test("only USDC on the environment's two chains is ever moved", () => {
  const held = balances("10", "50");
  const amount = "30";
  expect(calculateBridgeInfo({ chainId: "base-sepolia", isUsdc: false, amount }, held)).toEqual(
    enough,
  );
  expect(calculateBridgeInfo({ chainId: "base", isUsdc: true, amount }, held)).toEqual(enough);
});

const own = { evmAddress: "0xme", solanaAddress: "me" };

test("the shortfall is moved with the fee added", () => {
  const toBase = spend("30", balances("10", "50"));
  expect(toBase).toEqual({
    needsBridge: true,
    insufficientTotal: false,
    amountToMove: "20",
    sourceChainId: "solana-devnet",
    destChainId: "base-sepolia",
    sourceChainName: "Solana",
    currentChainBalance: "10",
    otherChainBalance: "50",
    cctpFee: "0.002001",
  });
  const context = { type: "send" };
  expect(pendingTransferOf(toBase, own, { context })).toEqual({
    sourceChain: "SOLANA_DEVNET",
    destChain: "BASE_SEPOLIA",
    amount: "20002001",
    amountDisplay: "20",
    recipient: "0xme",
    transferType: "fast",
    fee: "0.002001",
    context,
  });

  const toSolana = spend("30", balances("50", "10"), "solana");
  expect(toSolana).toMatchObject({ sourceChainName: "Base", amountToMove: "20" });
  expect(pendingTransferOf(toSolana, own)).toMatchObject({
    amount: "20002601",
    recipient: "me",
    fee: "0.002601",
  });
  expect(spend("15", balances("10", "10"), "solana")).toMatchObject({ cctpFee: "0.000651" });
});

test("no move is offered without a shortfall or a destination address", () => {
  const toSolana = spend("30", balances("50", "10"), "solana");
  expect(pendingTransferOf(toSolana, { ...own, solanaAddress: undefined })).toBeUndefined();
  for (const answer of [enough, tooMuch, feeTooMuch, unknown]) {
    expect(pendingTransferOf(answer, own)).toBeUndefined();
  }
});

test.each([
  { base: "10", solana: "50", most: "59.995", burned: "50000000" },
  { base: "0.000001", solana: "33.333333", most: "33.3300006667", burned: "33333333" },
])("$most is what $base on Base and $solana on Solana can pay", ({ base, solana, ...wanted }) => {
  const held = balances(base, solana);
  const most = computeMaxSpendableUsdc({
    targetChain: "base",
    baseBalanceUsd: base,
    solanaBalanceUsd: solana,
  });
  expect(most).toBe(wanted.most);
  expect(pendingTransferOf(spend(most, held), own)?.amount).toBe(wanted.burned);
});

test.each([
  ["10.008", "0.009", "10.008"],
  ["10.009", "0.0102", "10.009"],
  ["10", "0.015", "10.0149985"],
])("with %s on Base and %s on Solana, Max is %s: no move of less than a cent", (...held) => {
  const [baseBalanceUsd, solanaBalanceUsd, most] = held;
  const targetChain = "base";
  expect(computeMaxSpendableUsdc({ targetChain, baseBalanceUsd, solanaBalanceUsd })).toBe(most);
});

test("who can't pay for an account on Solana can spend nothing there", () => {
  const held = { baseBalanceUsd: "0.6", solanaBalanceUsd: "0", solanaAccountFeeUsd: "0.31" };
  expect(computeMaxSpendableUsdc({ targetChain: "solana", ...held })).toBe("0");
});

test.each([
  ["25.999", "0", "25.99", false],
  ["12.3", undefined, "12.3", false],
  ["10", "0.5", "9.5", false],
  ["1", "1", "0", true],
  ["0", undefined, "0", true],
  [null, undefined, "0", true],
])("Max of %s less %s is %s", (balance, reserve, maxAmount, isZero) => {
  expect(maxAmountOf(balance, 2, reserve)).toEqual({ maxAmount, isZero });
});
