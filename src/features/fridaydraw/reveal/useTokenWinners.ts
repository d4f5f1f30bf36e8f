import { useMemo } from "react";
import { joinReads, type Read } from "@/core/reads";
import type { WinnerItem } from "@/features/luckydraw/winners";
import { formatTimeAgo } from "@/i18n/dates";
import type { FridayDrawPrizeTier } from "../model";
import { sortByRank } from "../prizes/prizeTexts";
import { useCampaign, useGroupedResults, useResults } from "../queries";

const paysToken = (tier: FridayDrawPrizeTier) =>
  tier.rewardAssetType === "TOKEN" && tier.tokenAddress !== null;

/**
 * The winners of tokens, for the ticker. The plain results don't say who won which tier, so a
 * campaign with several tokens needs the grouped ones.
 */
export function useTokenWinners(campaignId: string): Read<WinnerItem[]> {
  const campaign = useCampaign(campaignId);
  const chainType = campaign.data?.chainType;
  const page = useResults(campaignId, { rewardAssetType: "TOKEN" });
  const { data: results } = page;
  const addresses = results?.prizeTiers.filter(paysToken).map((tier) => tier.tokenAddress);
  const isMixed = new Set(addresses).size > 1;
  const grouped = useGroupedResults(isMixed ? campaignId : undefined);

  const data = useMemo(() => {
    if (!results || !chainType) return undefined;
    const tier = sortByRank(results.prizeTiers).find(paysToken);
    const groups = isMixed
      ? grouped.data?.groups
      : tier && [{ prizeTier: tier, items: results.items }];
    if (isMixed && !groups) return undefined;
    return (groups ?? [])
      .filter(({ prizeTier }) => paysToken(prizeTier))
      .flatMap(({ prizeTier, items }) =>
        items.map(({ username, avatar, claimedAt, rewardAmount }): WinnerItem => ({
          username: username || "Anonymous",
          avatarUrl: avatar ?? "",
          timeAgo: claimedAt ? formatTimeAgo(claimedAt) : null,
          tokenAddress: prizeTier.tokenAddress ?? undefined,
          rawAmount: rewardAmount,
          chainType,
        })),
      );
  }, [results, chainType, isMixed, grouped.data]);

  return { ...joinReads(isMixed ? { campaign, page, grouped } : { campaign, page }), data };
}
