import type { useRouter } from "expo-router";
import { creatorNameOf } from "./drawStatus";
import type { ClaimLuckyDrawResult, LuckyDrawGroup, LuckyDrawType } from "./model";
import { describePrize, type PrizeToken } from "./prize";

type Router = Pick<ReturnType<typeof useRouter>, "push" | "replace">;

export type LuckyDrawSuccessParams = {
  shareCode: string;
  /** As it was typed. */
  totalPrizeUsd: string;
  tokenSymbol: string;
  drawType: LuckyDrawType;
  chainName: string;
  /** The start of a scheduled draw, by `formatStartTime`. */
  scheduledDate?: string;
};

export type LuckyDrawClaimSuccessParams = {
  shareCode: string;
  /** Empty without a price. */
  rewardUsdValue: string;
  /** In base units. */
  rewardAmount: string;
  creatorName: string;
  /** Empty when the token is unknown. */
  tokenSymbol: string;
  tokenDecimals: string;
  /** With it, the screen shows what a new token account costs on Solana. */
  chainType?: string;
};

export const claimSuccessParamsOf = (
  shareCode: string,
  group: LuckyDrawGroup | null | undefined,
  token: PrizeToken | null,
  { rewardAmount }: ClaimLuckyDrawResult,
): LuckyDrawClaimSuccessParams => ({
  shareCode,
  rewardUsdValue: describePrize(token, rewardAmount).usdValue ?? "",
  rewardAmount: rewardAmount ?? "0",
  creatorName: creatorNameOf(group),
  tokenSymbol: token?.symbol ?? "",
  tokenDecimals: String(token?.decimals ?? ""),
});

export const navigateToLuckyDrawSuccess = (router: Router, params: LuckyDrawSuccessParams) =>
  router.push({ pathname: "/luckydraw/success", params });

/** Replaces the screen, so that going back doesn't offer the claim again. */
export const navigateToLuckyDrawClaimSuccess = (
  router: Router,
  params: LuckyDrawClaimSuccessParams,
) => router.replace({ pathname: "/luckydraw/claim/success", params });
