import { useSandbox } from "@/core/testing/sandbox";
import { signIn } from "@/core/testing/signIn";
import { describeTrade } from "../detail/describeTrade";
import { describeIntent } from "../history/rows";
import { onramperService } from "./service";

const sandbox = useSandbox();
beforeAll(() => signIn(sandbox, "ann"));

const answer = (data: unknown) =>
  sandbox.fault({ path: "/backend/v1/*", status: 200, body: { success: true, data } });

const noAmounts = { inAmount: "", outAmount: "" };

test.each([
  [{ webhooks: null }, "new"],
  [{ webhooks: [{ status: "", inAmount: 20, outAmount: 19.8 }] }, "new"],
  [{ webhooks: [{ status: "completed", ...noAmounts }] }, "completed"],
])("an order that comes with %j stays in the history", async (fields, status) => {
  answer({ items: [{ id: "a", type: "BUY", ...fields }] });
  const [order] = await onramperService.getIntents();
  expect(describeIntent(order!)).toMatchObject({ status, amount: "--" });
});

test("a trade's page opens without its amounts", async () => {
  answer({ onramperResponse: { transactionType: "sell", targetCurrency: "usd", ...noAmounts } });
  const trade = (await onramperService.getTransactionStatus("a"))!.onramperResponse;
  expect(describeTrade(trade)).toMatchObject({ amount: "-- USDC", fiat: undefined });
});
