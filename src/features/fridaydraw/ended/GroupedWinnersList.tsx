import { View } from "react-native";
import { IconTitle } from "@/features/luckydraw/widgets/CollapsibleSection";
import { isStableCoin } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { getTokenIcon } from "@/i18n/tokens";
import { Avatar } from "@/ui/Avatar";
import { RewardStars } from "@/ui/icons/rewardStars";
import { Image } from "@/ui/Image";
import { Loaded } from "@/ui/Loaded";
import { ThemedText } from "@/ui/ThemedText";
import { useMultiChainTokenInfo } from "@/wallet/balances/tokenInfo";
import { resolveI18nName } from "../campaign";
import { useGroupedResults } from "../queries";
import type { FridayDrawResultGroup, FridayDrawWinnerItem } from "../replies";
import { describeReward, rewardTokenOf, type RewardToken } from "../reveal/reward";
import { medalOf } from "../widgets/medals";

const claimedOf = ({ items }: FridayDrawResultGroup) => items.filter(({ claimedAt }) => claimedAt);

interface GroupedWinnersListProps {
  campaignId: string;
  campaignName: string;
  chainType: string;
}

export function GroupedWinnersList({
  campaignId,
  campaignName,
  chainType,
}: GroupedWinnersListProps) {
  const { t } = useTranslation("fridayDraw.ended");
  const { data, isError, refetch } = useGroupedResults(campaignId);
  const groups = data?.groups;
  const totalClaimed = groups?.flatMap(claimedOf).length ?? "--";
  const totalWinners = groups?.reduce((sum, { prizeTier }) => sum + prizeTier.winners, 0) ?? "--";

  return (
    <View className="gap-4">
      <IconTitle
        icon={RewardStars}
        title={`${campaignName} ${t("winnersTitle")} (${totalClaimed}/${totalWinners})`}
      />
      <Loaded
        read={{ data: groups, isError, refetch }}
        loading={<Notice text={t("loadingWinners")} />}
        none={<Notice text={t("noWinnersYet")} />}
      >
        {(known) =>
          known.map((group) =>
            group.prizeTier.rewardAssetType === "TOKEN" ? (
              <TierGroup key={group.prizeTierId} group={group} chainType={chainType} />
            ) : (
              <TierHeaderOnly key={group.prizeTierId} group={group} />
            ),
          )
        }
      </Loaded>
    </View>
  );
}

const Notice = ({ text }: { text: string }) => (
  <View className="h-[120px] items-center justify-center rounded-2xl bg-neutral-100">
    <ThemedText type="Body/SM/Regular" className="text-neutral-700">
      {text}
    </ThemedText>
  </View>
);

function TierHeaderOnly({ group }: { group: FridayDrawResultGroup }) {
  const tier = group.prizeTier;
  return (
    <View className="flex-row items-center gap-2">
      <ThemedText aria-hidden>{medalOf(tier.rankIndex)}</ThemedText>
      <ThemedText type="Body/SM/Semi-bold" className="flex-1 text-neutral-900">
        {`${resolveI18nName(tier)}(${claimedOf(group).length}/${tier.winners})`}
      </ThemedText>
    </View>
  );
}

function TierGroup({ group, chainType }: { group: FridayDrawResultGroup; chainType: string }) {
  const { tokenAddress, tokenPresentation } = group.prizeTier;
  const token = rewardTokenOf(tokenPresentation);
  const info = useMultiChainTokenInfo(isStableCoin(token.symbol) ? null : tokenAddress, chainType);
  const claimedFirst = [...claimedOf(group), ...group.items.filter(({ claimedAt }) => !claimedAt)];
  return (
    <View className="gap-2">
      <TierHeaderOnly group={group} />
      {claimedFirst.map((item, index) => (
        <WinnerRow key={index} item={item} token={token} priceUsd={info?.priceUsd ?? null} />
      ))}
    </View>
  );
}

interface WinnerRowProps {
  item: FridayDrawWinnerItem;
  token: RewardToken;
  priceUsd: string | null;
}

/** A winner stays unnamed until the prize is claimed. */
function WinnerRow({ item, token, priceUsd }: WinnerRowProps) {
  const { t } = useTranslation();
  const { isStable, amount, worth } = describeReward(item.rewardAmount, token, priceUsd);
  const tokenIcon = getTokenIcon(token.symbol);
  const name = item.username || t("common.anonymous");
  return (
    <View className="flex-row items-center gap-3 rounded-2xl bg-neutral-100 p-3">
      <View>
        {item.claimedAt ? (
          <Avatar src={item.avatar} fallback={name} />
        ) : (
          <Avatar fallback="?" fallbackBgClassName="bg-neutral-800" />
        )}
        {tokenIcon !== null && (
          <View className="absolute -bottom-1 -right-1 rounded-full bg-neutral-100 p-0.5">
            <Image source={tokenIcon} className="size-4" />
          </View>
        )}
      </View>
      <View className="flex-1 gap-0.5">
        <ThemedText type="Body/SM/Semi-bold" numberOfLines={1} className="text-neutral-900">
          {item.claimedAt ? name : t("fridayDraw.ended.notClaimed")}
        </ThemedText>
        {!isStable && (
          <ThemedText type="Body/XSM/Regular" className="text-neutral-700">
            {amount}
          </ThemedText>
        )}
      </View>
      <ThemedText type="Heading/XSM/Semi-bold" className="text-neutral-900">
        {`+${isStable ? amount : (worth ?? "--")}`}
      </ThemedText>
    </View>
  );
}
