import { View } from "react-native";
import { medalOf } from "@/features/fridaydraw/widgets/medals";
import { formatCurrency, formatTokenAmount, isStableCoin, tokenToUsdValue } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { getTokenIcon } from "@/i18n/tokens";
import { Avatar } from "@/ui/Avatar";
import { Image } from "@/ui/Image";
import { Loaded } from "@/ui/Loaded";
import { Spinner } from "@/ui/Spinner";
import { ThemedText } from "@/ui/ThemedText";
import { useSpotPrice } from "@/wallet/tokens/prices";
import { Paragraph, Strong } from "../widgets/explainers";
import type { ExclusiveWinner, ExclusiveWinnerGroup } from "./model";
import type { PrizeToken } from "./prizePool";
import { useExclusiveDaverizuzPublicGroupedResults } from "./queries";

const claimedOf = ({ items }: ExclusiveWinnerGroup) => items.filter(({ claimedAt }) => claimedAt);

export function ExclusiveDaverizuzWinnersList({ campaignId }: { campaignId: string }) {
  const { t } = useTranslation("ambassador.exclusiveDraw");
  const { data, isError, refetch } = useExclusiveDaverizuzPublicGroupedResults(campaignId);
  return (
    <View className="gap-6">
      <ThemedText role="heading" type="Heading/XSM/Semi-bold" className="text-neutral-900">
        ☀️ {t("winnersTitle")}
        {data && ` (${data.groups.flatMap(claimedOf).length}/${data.totalWinners})`}
      </ThemedText>
      <Loaded
        read={{ data: data?.groups, isError, refetch }}
        loading={<Spinner className="h-20" />}
        none={
          <View className="h-20 items-center justify-center">
            <Paragraph>{t("noWinnersYet")}</Paragraph>
          </View>
        }
      >
        {(groups) =>
          groups.map((group) => {
            const Group =
              group.prizeTier.rewardAssetType === "TOKEN" ? TokenTierGroup : TierHeaderOnly;
            return <Group key={group.prizeTierId} group={group} />;
          })
        }
      </Loaded>
    </View>
  );
}

interface GroupProps {
  group: ExclusiveWinnerGroup;
}

/** An award of entries goes to too many people to list them. */
const TierHeaderOnly = ({ group }: GroupProps) => (
  <TierHeader group={group} claimedCount={claimedOf(group).length} />
);

function TierHeader({ group, claimedCount }: GroupProps & { claimedCount: number }) {
  const { rankIndex, name, winners } = group.prizeTier;
  return (
    <View className="flex-row items-center gap-2 border-b border-neutral-200 pb-2">
      <ThemedText aria-hidden>{medalOf(rankIndex)}</ThemedText>
      <Strong>
        {name}({claimedCount}/{winners ?? group.winnerCount})
      </Strong>
    </View>
  );
}

function TokenTierGroup({ group }: GroupProps) {
  const { symbol = "", displaySymbol, decimals = 6 } = group.prizeTier.tokenPresentation ?? {};
  const isStable = isStableCoin(symbol);
  const { data: price = null } = useSpotPrice(symbol, { enabled: !isStable });
  const token = {
    symbol,
    displaySymbol: displaySymbol || symbol,
    decimals,
    priceUsd: isStable ? "1" : price,
  };
  const claimed = claimedOf(group);
  const unclaimed = group.items.filter(({ claimedAt }) => !claimedAt);
  return (
    <View className="gap-3">
      <TierHeader group={group} claimedCount={claimed.length} />
      {[...claimed, ...unclaimed].map((item, place) => (
        <WinnerRow key={place} item={item} token={token} />
      ))}
    </View>
  );
}

function WinnerRow({ item, token }: { item: ExclusiveWinner; token: PrizeToken }) {
  const { t } = useTranslation("ambassador.exclusiveDraw");
  const { symbol, displaySymbol, decimals, priceUsd } = token;
  const icon = getTokenIcon(symbol);
  const usd = tokenToUsdValue(item.rewardAmount, decimals, priceUsd);
  return (
    <View accessible className="flex-row items-center gap-3">
      <View>
        {item.claimedAt ? (
          <Avatar size="md" src={item.avatar} fallback={item.username} />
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
          {item.claimedAt ? `@${item.username || "Anonymous"}` : t("notClaimed")}
        </ThemedText>
        {!!symbol && !isStableCoin(symbol) && (
          <ThemedText type="Body/XSM/Regular" className="text-neutral-600">
            {formatTokenAmount(item.rewardAmount, decimals)} {displaySymbol}
          </ThemedText>
        )}
      </View>
      <ThemedText type="Heading/XSM/Semi-bold" className="text-neutral-900">
        {usd !== null ? `+${formatCurrency(usd)}` : symbol ? "--" : "—-"}
      </ThemedText>
    </View>
  );
}
