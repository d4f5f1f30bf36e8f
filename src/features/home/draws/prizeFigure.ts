import type { FridayDrawPrizeTier } from "@/features/fridaydraw/model";
import { tokenGroupsOf } from "@/features/fridaydraw/prizes/prizeTexts";
import { describePrizePool } from "@/features/fridaydraw/prizes/prizeValues";
import type { PriceMap } from "@/wallet/tokens/prices";

/** The pool as the draw's own page states it. A symbol is named only for a pool of that token alone. */
export function describePrizeFigure(tiers: FridayDrawPrizeTier[], prices: PriceMap) {
  const { prizePool, prizePoolToken } = describePrizePool(tiers, prices);
  const [token, ...others] = tokenGroupsOf(tiers);
  const isAlone = prizePoolToken && token && others.length === 0;
  return {
    amount: prizePool,
    tooltip: prizePoolToken,
    symbol: isAlone ? token.displaySymbol || token.symbol : null,
  };
}
