import type { FeePayment } from "@/wallet/solana/feePayment";
import { withdrawalCost } from "./withdrawalCost";

const fee = (amount: bigint, decimals = 6): FeePayment => ({
  needed: true,
  lamports: 2_049_280n,
  amount,
  amountUsd: "0.31",
  token: { mint: "", symbol: "", decimals, programId: "" },
});

test.each([
  ["1", "0.692608", false],
  ["0.99", "0.682608", true],
  ["0.3", "0", true],
])(
  "of %s USDC, %s arrive in a wallet that had no account (too low: %s)",
  (amount, received, low) => {
    const cost = withdrawalCost({ amount, tokenSymbol: "usdc" }, fee(307_392n));
    expect(cost).toEqual({ feeUsd: "0.31", received, receivedUsd: undefined, isTooLow: low });
  },
);

test("other tokens also get a dollar value, and are too low only when their price is known", () => {
  const stock = { amount: "0.005", tokenSymbol: "NVDAX" };
  const cost = (tokenPriceUsd?: string) =>
    withdrawalCost({ ...stock, tokenPriceUsd }, fee(100_000n, 8));
  expect(cost("180")).toMatchObject({ received: "0.004", receivedUsd: "0.72", isTooLow: true });
  expect(cost("200")).toMatchObject({ receivedUsd: "0.8", isTooLow: false });
  expect(cost()).toMatchObject({ received: "0.004", receivedUsd: undefined, isTooLow: false });
});

test("there is no cost when no fee is due", () => {
  const withdrawal = { amount: "5", tokenSymbol: "USDC" };
  expect(withdrawalCost(withdrawal, null)).toBeUndefined();
  expect(withdrawalCost(withdrawal, { ...fee(0n), needed: false })).toBeUndefined();
});
