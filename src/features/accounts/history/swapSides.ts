import type { Exchange } from "@/core/indexer/records";
import { isStableCoin } from "@/i18n/format";

/** Tells a swap's two sides apart: `own` is the token that the viewed transfer moved. */
export function swapSidesOf(exchange: Exchange, tokenAddress: string) {
  const from = { tokenAddress: exchange.fromToken, amount: exchange.fromAmount };
  const to = { tokenAddress: exchange.toToken, amount: exchange.toAmount };
  return exchange.fromToken?.toLowerCase() === tokenAddress.toLowerCase()
    ? { own: from, other: to }
    : { own: to, other: from };
}

/** A pair is priced in its stablecoin; of two that are alike, the own token stands first. */
export const isOwnTokenBase = (ownIsStable: boolean, otherSymbol: string) =>
  !ownIsStable || isStableCoin(otherSymbol);

/** "BTC/USDC" from display symbols. A stablecoin alone doesn't tell what it was swapped for. */
export function buildSwapPair({
  ownSymbol,
  ownIsStable,
  counterpartySymbol,
}: {
  ownSymbol: string;
  ownIsStable: boolean;
  counterpartySymbol?: string | undefined;
}) {
  if (!counterpartySymbol) return ownIsStable ? null : `${ownSymbol}/USDC`;
  return isOwnTokenBase(ownIsStable, counterpartySymbol)
    ? `${ownSymbol}/${counterpartySymbol}`
    : `${counterpartySymbol}/${ownSymbol}`;
}
