import { useMemo, type ReactNode } from "react";
import { View } from "react-native";
import { claimedOf, winnerLinesOf } from "@/features/fridaydraw/ended/winnerLines";
import { describeReward, useRewardToken } from "@/features/fridaydraw/reveal/reward";
import { medalOf } from "@/features/fridaydraw/widgets/medals";
import { isStableCoin } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { getTokenIcon } from "@/i18n/tokens";
import { Avatar } from "@/ui/Avatar";
import { Image } from "@/ui/Image";
import { PagedList } from "@/ui/PagedList";
import { Spinner } from "@/ui/Spinner";
import { ThemedText } from "@/ui/ThemedText";
import { useSpotPrice } from "@/wallet/tokens/prices";
import { Paragraph, Strong } from "../widgets/explainers";
import type { ExclusivePrizeTier, ExclusiveWinner, ExclusiveWinnerGroup } from "./model";
import { namedTokenOf } from "./prizePool";
import { useExclusiveDaverizuzPublicGroupedResults } from "./queries";

interface WinnersListProps {
  campaignId: string;
  /** Scrolls with the winners. */
  header: ReactNode;
  onRefresh?: () => unknown;
}

/** The winners by tier. There may be thousands, so this is the screen's scroller. */
export function ExclusiveDaverizuzWinnersList({ campaignId, header, onRefresh }: WinnersListProps) {
  const { t } = useTranslation("ambassador.exclusiveDraw");
  const query = useExclusiveDaverizuzPublicGroupedResults(campaignId);
  const { data } = query;
  const lines = useMemo(() => winnerLinesOf(data?.groups ?? []), [data]);
  return (
    <PagedList
      query={query}
      items={lines}
      keyExtractor={({ id }) => id}
      getItemType={({ winner }) => (winner ? "winner" : "tier")}
      renderItem={({ group, winner }) =>
        winner ? (
          <WinnerRow winner={winner} tier={group.prizeTier} />
        ) : (
          <TierHeading group={group} />
        )
      }
      onRefresh={onRefresh}
      header={
        <View className="gap-6 pb-3">
          {header}
          <ThemedText role="heading" type="Heading/XSM/Semi-bold" className="text-neutral-900">
            ☀️ {t("winnersTitle")}
            {data && ` (${data.groups.flatMap(claimedOf).length}/${data.totalWinners})`}
          </ThemedText>
        </View>
      }
      skeleton={<Spinner className="h-20" />}
      empty={
        <View className="h-20 items-center justify-center">
          <Paragraph>{t("noWinnersYet")}</Paragraph>
        </View>
      }
    />
  );
}

function TierHeading({ group }: { group: ExclusiveWinnerGroup }) {
  const { rankIndex, name, winners } = group.prizeTier;
  return (
    <View className="flex-row items-center gap-2 border-b border-neutral-200 py-2">
      <ThemedText aria-hidden>{medalOf(rankIndex)}</ThemedText>
      <Strong>
        {name}({claimedOf(group).length}/{winners ?? group.winnerCount})
      </Strong>
    </View>
  );
}

function WinnerRow({ winner, tier }: { winner: ExclusiveWinner; tier: ExclusivePrizeTier }) {
  const { t } = useTranslation("ambassador.exclusiveDraw");
  const { rewardTokenAddress: address, chainType } = tier;
  const named = namedTokenOf(tier);
  const token = useRewardToken(named, typeof address === "string" ? address : null, chainType);
  // The token's own price comes with a lookup by its address, which the reply may leave out.
  const needsPrice = token?.priceUsd === null && !isStableCoin(token.symbol);
  const { data: spotPrice = null } = useSpotPrice(token?.symbol, { enabled: needsPrice });
  const { isStable, amount, worth } = describeReward(
    winner.rewardAmount,
    token && {
      ...token,
      displaySymbol: named?.displaySymbol,
      priceUsd: token.priceUsd ?? spotPrice,
    },
  );
  const dollars = isStable ? amount : worth;
  const icon = token && getTokenIcon(token.symbol);
  return (
    <View accessible className="flex-row items-center gap-3">
      <View>
        {winner.claimedAt ? (
          <Avatar size="md" src={winner.avatar} fallback={winner.username} />
        ) : (
          <View className="size-10 items-center justify-center rounded-full bg-neutral-900">
            <ThemedText type="Body/MD/Semi-bold" className="text-white">
              ?
            </ThemedText>
          </View>
        )}
        {icon !== null && (
          <View className="absolute -bottom-1 -right-2 rounded-full bg-white p-px">
            <Image source={icon} className="size-5" />
          </View>
        )}
      </View>
      <View className="flex-1 gap-0.5 pl-1">
        <ThemedText type="Body/SM/Semi-bold" numberOfLines={1} className="text-neutral-900">
          {winner.claimedAt ? `@${winner.username || "Anonymous"}` : t("notClaimed")}
        </ThemedText>
        {!isStable && (
          <ThemedText type="Body/XSM/Regular" className="text-neutral-600">
            {amount}
          </ThemedText>
        )}
      </View>
      <ThemedText type="Heading/XSM/Semi-bold" className="text-neutral-900">
        {dollars === null ? "--" : `+${dollars}`}
      </ThemedText>
    </View>
  );
}
