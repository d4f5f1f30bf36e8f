import { ONRAMPER_BASE_URL } from "@/core/constants";
import { buildOfframpUrl, buildOnramperUrl } from "./urls";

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
