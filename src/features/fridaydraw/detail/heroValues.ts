import { formatCurrency, formatTokenAmount, isStableCoin, tokenToUsdValue } from "@/i18n/format";
import { i18n } from "@/i18n/i18n";
import { getTokenDisplaySymbol } from "@/wallet/tokens/display";
import type { PriceMap } from "@/wallet/tokens/prices";
import { resolveI18nName } from "../campaign";
import type { FridayDrawPrizeTier } from "../model";
import { formatPrizeTierAmount, sortByRank } from "../prizes/prizeTexts";
import { priceTier } from "../prizes/prizeValues";
import type { FridayDrawResultsPage } from "../replies";
import type { PricedToken } from "../reveal/reward";
import type { GrandPrizeWinner } from "./FridayDrawInfoHero";
import type { PrizeColumn } from "./PrizeStrip";

export const prizeColumnsOf = (tiers: FridayDrawPrizeTier[], prices: PriceMap): PrizeColumn[] =>
  sortByRank(tiers).map((tier) => {
    const priced = priceTier(tier, prices);
    const text =
      tier.rewardAssetType === "ENTRIES_AWARD"
        ? i18n.t("fridayDraw.detail.entriesAwardAmount", { count: tier.entriesAward ?? 0 })
        : formatPrizeTierAmount(tier);
    return {
      rankIndex: tier.rankIndex,
      winners: tier.winners,
      name: resolveI18nName(tier),
      amount: priced?.dollars ?? text,
      tokenSymbol: priced?.symbol ?? null,
      tokenAmount: priced && text,
    };
  });

/** The tier of the first token winner, since the backend lists the winners by rank. */
export const topTokenTierOf = (results: FridayDrawResultsPage | undefined) =>
  sortByRank(results?.prizeTiers ?? []).find((tier) => tier.rewardAssetType === "TOKEN");

export function grandPrizeWinnerOf(
  results: FridayDrawResultsPage | undefined,
  token: PricedToken | null,
): GrandPrizeWinner | null {
  const winner = results?.items[0];
  if (!winner) return null;
  const username = winner.username || "Anonymous";
  if (!token || !winner.rewardAmount) return { username, amountDisplay: "--" };
  const { symbol, decimals, priceUsd } = token;
  const price = isStableCoin(symbol) ? 1 : priceUsd;
  const dollars = tokenToUsdValue(winner.rewardAmount, decimals, price);
  const tokens = formatTokenAmount(winner.rewardAmount, decimals);
  return {
    username,
    amountDisplay: dollars === null ? tokens : formatCurrency(dollars),
    tokenSymbol: getTokenDisplaySymbol(symbol),
  };
}
