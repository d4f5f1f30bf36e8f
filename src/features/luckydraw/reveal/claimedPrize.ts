import { formatUsdValueOrPlaceholder, isPositive, isStableCoin } from "@/i18n/format";
import { isBtcToken } from "@/i18n/tokens";
import { getTokenDisplaySymbol } from "@/wallet/tokens/display";
import { isStockSymbol } from "@/wallet/tokens/stocks";
import type { LuckyDrawClaimSuccessParams } from "../navigation";
import { formatPrizeAmount } from "../prize";

/** What the claim's success screen says, from its route parameters. */
export function describeClaimedPrize({
  rewardAmount = "0",
  rewardUsdValue = "",
  tokenSymbol: symbol = "",
  tokenDecimals,
  creatorName = "Someone",
}: Partial<LuckyDrawClaimSuccessParams>) {
  const isStable = isStableCoin(symbol);
  const decimals = Number(tokenDecimals) || (isStable ? 6 : 8);
  const tokens = symbol
    ? `${formatPrizeAmount(rewardAmount, { symbol, decimals })} ${getTokenDisplaySymbol(symbol)}`
    : "--";
  const dollars = formatUsdValueOrPlaceholder(rewardUsdValue || null);
  const worth = !rewardUsdValue ? tokens : isStable ? dollars : `${tokens} ≈ ${dollars}`;
  const account = isBtcToken(symbol) ? "Bitcoin" : isStockSymbol(symbol) ? "Stock" : "Cash";
  return {
    isStable,
    tokens,
    dollars,
    creatorName,
    accountKey: `addedTo${account}AccountTitle` as const,
    shareMessage: `I just won ${worth} from ${creatorName}'s Lucky Draw on Zorvi!`,
    hasReward: isPositive(rewardAmount) || isPositive(rewardUsdValue),
  };
}
