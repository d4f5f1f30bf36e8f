import { DRPC_API_KEY } from "@/core/constants";
import { systemAlert } from "@/device/systemAlert";
import { outcomeOfError, PaymentFailed } from "@/wallet/payments/outcomes";
import { confirmFunding, fundVault } from "./fundVault";

jest.mock("@/device/systemAlert", () => ({ systemAlert: jest.fn() }));
const alerts = jest.mocked(systemAlert);

const funding = {
  amount: "12.5",
  symbol: "USDC",
  tokenAddress: "0xUSDC",
  decimals: 6,
  toAddress: "0xVault",
};
const endingIn = (error: unknown) => async () =>
  outcomeOfError(error, { flow: "campaign-vault", id: "1" });

test.each(["abc", "0", "1,000.50", "-1", "0.0000001"])(
  "%j is refused before any confirmation",
  (amount) => {
    confirmFunding({ ...funding, amount }, jest.fn());
    expect(alerts.mock.calls).toEqual([["Error", expect.any(String)]]);
  },
);

test("the vault gets the whole amount, without a fee taken out", async () => {
  const pay = jest.fn().mockResolvedValue({ status: "confirmed", hash: "0x1" });
  await fundVault(pay, funding);
  expect(pay.mock.calls[0][0].transfer).toEqual({
    toAddress: "0xVault",
    tokenAddress: "0xUSDC",
    amount: 12_500_000n,
    skipFeePayment: true,
  });
});

test("an unknown outcome is neither a success nor an error", async () => {
  await fundVault(endingIn(new Error("Timeout")), funding);
  expect(alerts.mock.calls).toEqual([
    ["Transfer to Vault", "We're checking this transfer. Please don't send it again."],
  ]);
});

test("a failure never shows the RPC key", async () => {
  await fundVault(
    endingIn(new PaymentFailed(new Error(`URL: https://rpc.example/${DRPC_API_KEY}`))),
    funding,
  );
  expect(alerts.mock.calls).toEqual([["Error", "URL: https://rpc.example/[hidden]"]]);
});
