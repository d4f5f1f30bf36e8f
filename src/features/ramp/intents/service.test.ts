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

const unreadable = { id: "b", type: "BUY", webhooks: [{ status: "pending", inAmount: "1,000" }] };

test("an order with an amount that can't be read hides no other", async () => {
  answer({ items: [unreadable, { id: "a", type: "BUY" }] });
  expect(await onramperService.getIntents()).toMatchObject([{ id: "a" }]);
  answer({ items: [unreadable] });
  await expect(onramperService.getIntents()).rejects.toThrow("Failed to load intents");
});

test("nobody buys or sells without an id by which the order is found again", async () => {
  answer({ partnerContext: null, apiKey: "key" });
  const opening = onramperService.getPartnerContext({ type: "BUY", wallets: "usdc_base:0x1" });
  await expect(opening).rejects.toThrow("Failed to create partner context");
});

test("a trade's page opens without its amounts", async () => {
  answer({ onramperResponse: { transactionType: "sell", targetCurrency: "usd", ...noAmounts } });
  const trade = (await onramperService.getTransactionStatus("a"))!.onramperResponse;
  expect(describeTrade(trade)).toMatchObject({ amount: "-- USDC", fiat: undefined });
});
