import {
  div,
  formatTokenAmount,
  isStableCoin,
  round,
  toBigNumber,
  withoutTrailingZeros,
  type Decimal,
} from "@/i18n/format";
import { getTokenDisplaySymbol } from "@/wallet/tokens/display";
import type { TransactionType } from "../history/classification";
import { isOwnTokenBase, swapSidesOf } from "../history/swapSides";
import type { SwapOrder, TxFacts } from "./model";
import { explorerLinkOf } from "./onChainTransfer";

/** Two decimals from 1000 up, four from 1 up, and four significant digits below. */
export function formatExchangeRate(rate: Decimal) {
  const value = toBigNumber(rate);
  if (!value.isFinite() || value.isZero()) return "0";
  const size = value.abs();
  if (size.lt(1)) return value.precision(4).toFixed();
  return withoutTrailingZeros(round(value, size.gte(1000) ? 2 : 4));
}

function legOf({ symbol, decimals }: NonNullable<TxFacts["token"]>, baseUnits: string) {
  const amount = formatTokenAmount(baseUnits, decimals, { precision: 8 });
  const name = getTokenDisplaySymbol(symbol);
  return { symbol, name, amount, text: `${amount} ${name}` };
}

export function buildSwapOrder(facts: TxFacts, type: TransactionType): SwapOrder {
  const { transfer, token, otherToken, exchange } = facts;
  const isPurchase = type === "SWAP_BUY_IN" || type === "SWAP_BUY_OUT";
  const order: SwapOrder = {
    variant: "SWAP_ORDER",
    side: token ? (isPurchase ? "buy" : "sell") : null,
    pairLabel: "",
    baseSymbol: token && !isStableCoin(token.symbol) ? token.symbol : "",
    quoteSymbol: "",
    baseAmount: "",
    quoteAmount: "",
    exchangeRate: null,
    swapSource: exchange?.swapSource || null,
    ...explorerLinkOf(facts),
  };
  // With guessed decimals, the sale of 0.5 BTC would read as 50 USDC.
  if (!exchange || !token || !otherToken) return order;

  const sides = swapSidesOf(exchange, transfer.tokenAddress);
  const own = legOf(token, sides.own.amount);
  const other = legOf(otherToken, sides.other.amount);
  const [base, quote] = isOwnTokenBase(isStableCoin(own.symbol), other.symbol)
    ? [own, other]
    : [other, own];
  return {
    ...order,
    pairLabel: `${base.name}/${quote.name}`,
    baseSymbol: base.symbol,
    quoteSymbol: quote.symbol,
    baseAmount: base.text,
    quoteAmount: quote.text,
    exchangeRate:
      base.amount === "0"
        ? null
        : `1 ${base.name} ≈ ${formatExchangeRate(div(quote.amount, base.amount))} ${quote.name}`,
  };
}
