import { formatCurrency, isPositive, isStableCoin, tokenToUsdValue } from "@/i18n/format";
import { getTokenDisplaySymbol } from "@/wallet/tokens/display";
import type { ExclusiveReward } from "./model";
import { formatPrizeAmount } from "./prizePool";

/** A won reward, ready to be shown. */
export interface Prize {
  isEntries: boolean;
  entries: number;
  /** In base units. */
  amount: string;
  decimals: number;
  /** The token's own symbol, by which its price is known. Empty when the reply doesn't name it. */
  symbol: string;
  displaySymbol: string;
  chainType: string;
  tokenAddress: string;
}

export function prizeOf(reward: ExclusiveReward): Prize {
  const { tokenAddress } = reward;
  // A symbol without its decimals is of no use, so the token is looked up then too.
  const token = reward.tokenPresentation?.decimals == null ? null : reward.tokenPresentation;
  const displaySymbol = token?.displaySymbol || token?.symbol || "";
  return {
    isEntries: reward.rewardAssetType === "FRIDAY_DRAW_ENTRIES_AWARD",
    entries: reward.entries ?? 0,
    amount: typeof reward.amount === "string" ? reward.amount : "0",
    decimals: token?.decimals ?? 6,
    symbol: token?.symbol || displaySymbol,
    displaySymbol,
    chainType: reward.chainType ?? "",
    tokenAddress: typeof tokenAddress === "string" ? tokenAddress : "",
  };
}

/** The route parameters that carry a reward to the prize page. */
export function prizeParamsOf(reward: ExclusiveReward, campaignId: string) {
  const { displaySymbol, symbol, decimals, chainType, tokenAddress } = prizeOf(reward);
  return {
    campaignId,
    rewardAssetType: reward.rewardAssetType as string,
    rewardAmount: typeof reward.amount === "string" ? reward.amount : "",
    rewardChainType: chainType,
    rewardTokenAddress: tokenAddress,
    rewardTokenSymbol: displaySymbol,
    rewardTokenCanonicalSymbol: symbol,
    rewardTokenDecimals: String(decimals),
    rewardEntries: String(reward.entries ?? ""),
  };
}

export type PrizeParams = Partial<ReturnType<typeof prizeParamsOf>>;

/** A repeated parameter arrives as an array. */
const textOf = (value: unknown) => (typeof value === "string" ? value : "");

export function prizeFromParams(params: PrizeParams): Prize {
  const decimals = textOf(params.rewardTokenDecimals);
  const displaySymbol = textOf(params.rewardTokenSymbol);
  return {
    isEntries: params.rewardAssetType === "FRIDAY_DRAW_ENTRIES_AWARD",
    entries: Number(params.rewardEntries) || 0,
    amount: textOf(params.rewardAmount) || "0",
    decimals: (/^\d{1,2}$/.test(decimals) && Number(decimals)) || 6,
    symbol: textOf(params.rewardTokenCanonicalSymbol) || displaySymbol,
    displaySymbol,
    chainType: textOf(params.rewardChainType),
    tokenAddress: textOf(params.rewardTokenAddress),
  };
}

export const isRealPrize = ({ isEntries, entries, amount }: Prize) =>
  isPositive(isEntries ? entries : amount);

export const needsPrice = ({ isEntries, symbol }: Prize) => !isEntries && !isStableCoin(symbol);

/** A stablecoin reads as dollars. Another token reads as tokens, with its worth once that is known. */
export function describeTokenPrize(prize: Prize, price: string | null) {
  const isStable = isStableCoin(prize.symbol);
  const amount = formatPrizeAmount(prize.amount, prize.decimals, isStable);
  if (isStable) return { figure: formatCurrency(amount), worth: null };
  const usd = tokenToUsdValue(prize.amount, prize.decimals, price);
  return {
    figure: `${amount} ${getTokenDisplaySymbol(prize.displaySymbol)}`,
    worth: usd === null ? null : formatCurrency(usd),
  };
}
