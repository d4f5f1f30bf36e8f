import { ONRAMPER_BASE_URL } from "@/core/constants";
import { truncateHash } from "@/core/text";
import { describeTrade } from "./detail/describeTrade";
import { describeIntent, groupIntentsByDate } from "./history/rows";
import {
  normalizeIntentWebhooks,
  selectActiveIntents,
  type OnramperIntent,
  type OnramperIntentStatus,
} from "./intents/model";
import { getOnramperTokenId, parseOnramperTokenId } from "./tokens";
import { buildOfframpUrl, buildOnramperUrl } from "./widget/urls";
import { getExternalUrlForWebViewRequest, isWebViewLoadableUrl } from "./widget/webViewLinks";

const hour = 3_600_000;
const now = new Date(2030, 2, 5, 12).getTime();

function intent(id: string, status: OnramperIntentStatus | null, age: number): OnramperIntent {
  const time = new Date(now - age).toISOString();
  const webhook = { status, statusDate: time, updatedAt: time, inAmount: 20, outAmount: 19.899 };
  return { id, type: "BUY", createdAt: time, updatedAt: time, webhooks: [webhook] };
}

test("crypto ids map back to main nets, and only in their exact spelling", () => {
  expect(getOnramperTokenId("USDC", "solana-devnet")).toBe("usdc_solana");
  expect(getOnramperTokenId("usdc", "base")).toBeUndefined();
  expect(parseOnramperTokenId("usdc_base")).toEqual({ symbol: "USDC", chainId: "base" });
  expect(parseOnramperTokenId("USDC_BASE")).toBeUndefined();
});

test("widget URLs keep the base's path and the parameters' order, and drop only empty options", () => {
  const session = { apiKey: "k", partnerContext: "p", wallets: "usdc_base:0x1", signature: "" };
  const buy = { mode: "buy", onlyCryptos: "usdc_base", defaultAmount: 0, hideTopBar: false };
  expect(buildOnramperUrl({ ...session, ...buy, uuid: "" })).toBe(
    `${ONRAMPER_BASE_URL}?mode=buy&apiKey=k&partnerContext=p&onlyCryptos=usdc_base&wallets=usdc_base%3A0x1&signature=&redirectAtCheckout=true&defaultAmount=0&hideTopBar=false`,
  );
  const sell = { sell_onlyCryptos: "usdc_base", offrampCashoutRedirectUrl: "https://z/a b" };
  expect(buildOfframpUrl({ ...session, ...sell })).toBe(
    `${ONRAMPER_BASE_URL}?mode=sell&apiKey=k&partnerContext=p&wallets=usdc_base%3A0x1&signature=&redirectAtCheckout=true&sell_onlyCryptos=usdc_base&offrampCashoutRedirectUrl=https%3A%2F%2Fz%2Fa+b`,
  );
});

test.each([
  ["intent://pay#Intent;S.browser_fallback_url=https%3A%2F%2Fbank%2Fa;end", "https://bank/a"],
  ["intent://pay#Intent;s.BROWSER_FALLBACK_URL=%E0", "%E0"],
  ["intent://pay#Intent;end", "intent://pay#Intent;end"],
  ["HTTPS://bank;S.browser_fallback_url=x", "HTTPS://bank;S.browser_fallback_url=x"],
])("%s leaves the web view as %s", (url, external) => {
  expect(isWebViewLoadableUrl(url)).toBe(false);
  expect(getExternalUrlForWebViewRequest(url)).toBe(external);
});

test("active intents are those in progress or less than a day old, newest first", () => {
  const intents = [
    intent("stuck", "pending", 100 * hour),
    intent("a day old", "completed", 24 * hour),
    intent("recent", "failed", 24 * hour - 1),
    intent("dismissed", "pending", hour),
    intent("unreported", null, 0),
  ];
  const active = selectActiveIntents(intents, (id) => id === "dismissed", now);
  expect(active.map((one) => [one.intent.id, one.status])).toEqual([
    ["unreported", "new"],
    ["recent", "failed"],
    ["stuck", "pending"],
  ]);
});

test("a history row follows the newest report, and shows an amount only when completed", () => {
  const [pending, completed] = [intent("a", "pending", hour), intent("a", "completed", 0)];
  const both = { ...pending, webhooks: [...pending.webhooks, ...completed.webhooks] };
  expect(describeIntent(pending).amount).toBe("--");
  expect(describeIntent({ ...completed, type: "SELL" }).amount).toBe("-$20.00");
  expect(describeIntent(normalizeIntentWebhooks(both))).toMatchObject({
    amount: "+$19.89",
    time: completed.createdAt,
  });
});

test("history groups are local days, and the same day of another year is a group of its own", () => {
  const ages = [12.5, 365 * 24, 11.5, 1];
  const groups = groupIntentsByDate(ages.map((age) => intent(`${age}`, "paid", age * hour)));
  expect(groups.map((group) => [group.displayDate, ...group.intents.map(({ id }) => id)])).toEqual([
    ["5 March", "1", "11.5"],
    ["4 March", "12.5"],
    ["5 March", "8760"],
  ]);
});

test.each([
  [
    { transactionType: "sell", sourceCurrency: "usdc_solana", targetCurrency: "eur" },
    {
      amount: "-100 USDC",
      fiat: "≈ 95.2 EUR",
      wallet: "Solana: abcd...ijkl",
      explorerUrl: expect.stringContaining("/tx/h?cluster=devnet"),
    },
  ],
  [
    { targetCurrency: "eth" },
    { amount: "+95.2 ETH", fiat: undefined, wallet: "abcd...ijkl", explorerUrl: undefined },
  ],
  [{ outAmount: null }, { amount: "-- USDC", provider: "Onramper" }],
])("the detail of a trade with %j", (fields, texts) => {
  const trade = { inAmount: 100, outAmount: 95.2, walletAddress: "abcdefghijkl" };
  expect(describeTrade({ ...trade, transactionHash: "h", ...fields })).toMatchObject(texts);
});

test("an id is cut only when that makes it shorter", () => {
  expect(["abcdefghijk", "abcdefghijkl"].map((id) => truncateHash(id))).toEqual([
    "abcdefghijk",
    "abcd...ijkl",
  ]);
});
