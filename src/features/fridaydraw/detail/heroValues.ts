import { formatCurrency, formatTokenAmount, isStableCoin } from "@/i18n/format";
import { i18n } from "@/i18n/i18n";
import { getTokenDisplaySymbol } from "@/wallet/tokens/display";
import type { PriceMap } from "@/wallet/tokens/prices";
import { resolveI18nName } from "../campaign";
import type { FridayDrawPrizeTier } from "../model";
import { formatPrizeTierAmount, sortByRank, tokenOfTier } from "../prizes/prizeTexts";
import { priceTier, usdValueOf } from "../prizes/prizeValues";
import type { FridayDrawResultsPage } from "../replies";
import { rewardTokenOf } from "../reveal/reward";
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

/** The first of the token winners, whom the backend lists by rank. */
export function grandPrizeWinnerOf(
  results: FridayDrawResultsPage | undefined,
  prices: PriceMap,
): GrandPrizeWinner | null {
  const winner = results?.items[0];
  if (!results || !winner) return null;
  const token = sortByRank(results.prizeTiers).map(tokenOfTier).find(Boolean);
  const { symbol, decimals } = rewardTokenOf(token);
  const tokens = formatTokenAmount(winner.rewardAmount, decimals);
  const dollars =
    token && symbol && !isStableCoin(symbol)
      ? usdValueOf(winner.rewardAmount, token, prices)
      : tokens;
  return {
    username: winner.username || "Anonymous",
    amountDisplay: dollars === null ? tokens : formatCurrency(dollars),
    tokenSymbol: getTokenDisplaySymbol(symbol) || undefined,
  };
}
