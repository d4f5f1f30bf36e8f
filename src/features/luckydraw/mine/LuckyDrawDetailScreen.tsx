import { useState } from "react";
import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { Tickets } from "@/ui/icons/tickets";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { PagedList, type PagedQuery } from "@/ui/PagedList";
import { SafeArea } from "@/ui/SafeArea";
import { useRouteParams } from "@/ui/useRouteParams";
import { daysLeftOf } from "../drawStatus";
import { GiftBox } from "../illustrations/gifts";
import type { ClaimedLuckyDraw, LuckyDrawGroup } from "../model";
import { describePrize, type PrizeToken } from "../prize";
import { useGetLuckyDrawInfo } from "../queries";
import { usePrizeToken } from "../useTokenDisplay";
import { Chip, RaffleStatusBadge } from "../widgets/badges";
import { ClaimedUserItem } from "../widgets/ClaimedUserItem";
import { CollapsibleSection, IconTitle } from "../widgets/CollapsibleSection";
import { BigAmount, Caption } from "../widgets/Hero";
import { DrawScreen, SpinnerScreen } from "../widgets/screenStates";
import { ShareLinkBox, ShareRow } from "../widgets/sharing";
import { CancelDrawButton } from "./CancelDrawButton";

/** One draw as its creator sees it. */
export function LuckyDrawDetailScreen() {
  const { code } = useRouteParams<{ code?: string }>();
  const read = useGetLuckyDrawInfo(code);
  return (
    <DrawScreen type="back" read={read}>
      {(group) => <Detail group={group} query={read} />}
    </DrawScreen>
  );
}

function Detail({ group, query }: { group: LuckyDrawGroup; query: PagedQuery }) {
  const { t } = useTranslation();
  const { token, isLoading } = usePrizeToken(group);
  const [isOpen, setOpen] = useState(true);
  if (isLoading) return <SpinnerScreen type="back" />;

  const count = group.claimedLuckyDrawCount ?? 0;
  const title = `${t("luckyDraw.claimed")} (${count}/${group.luckydrawCount ?? 0})`;
  return (
    <SafeArea
      className="bg-background"
      scrollable={false}
      edges={["top", "left", "right"]}
      header={<NavigationHeader type="back" title={t("luckyDrawDetail.detailTitle")} />}
    >
      <PagedList
        query={query}
        items={(isOpen && group.claimedLuckyDraws) || []}
        keyExtractor={({ id }) => id}
        renderItem={(claim) => <Claim claim={claim} token={token} />}
        empty={isOpen && count === 0 && <Caption>{t("luckyDrawDetail.noClaimsYet")}</Caption>}
        header={
          <View className="gap-6 pb-3 pt-2">
            <Summary group={group} token={token} />
            <CollapsibleSection
              isExpandable
              isExpanded={isOpen}
              onToggleExpanded={() => setOpen(!isOpen)}
              header={<IconTitle icon={Tickets} title={title} />}
            />
          </View>
        }
      />
    </SafeArea>
  );
}

function Summary({ group, token }: { group: LuckyDrawGroup; token: PrizeToken | null }) {
  const { t } = useTranslation("luckyDrawDetail");
  const { status, shareCode } = group;
  const pool = describePrize(token, group.totalRewards);
  const claimed = describePrize(token, group.totalClaimedRewards);
  const claimedWorth = claimed.isStablecoin ? "" : ` ≈ ${claimed.formattedUsdValue}`;
  const days = daysLeftOf(group);
  const canCancel = status === "ACTIVE" && !(group.type === "SCHEDULED" && group.joinedCount);
  const message = t("socialShareMessage", {
    amount: pool.usdValue === null ? pool.formattedAmount : pool.formattedUsdValue,
    token: pool.tokenSymbol,
  });
  return (
    <>
      <View className="items-center gap-3">
        <GiftBox />
        <View>
          <BigAmount text={pool.amountWithSymbol} />
          {!pool.isStablecoin && <Caption>≈ {pool.formattedUsdValue}</Caption>}
        </View>
        <Chip
          tone="grey"
          label={t("claimedTitle", { amount: claimed.amountWithSymbol + claimedWorth })}
        />
        <RaffleStatusBadge status={status} daysLeft={days} />
        {status === "ACTIVE" && <Caption>{t("shareDrawDesc", { days })}</Caption>}
        {status === "CANCEL" && <Caption>{t("cancelledDesc")}</Caption>}
      </View>
      {status !== "CANCEL" && (
        <View className="gap-3">
          <ShareLinkBox shareCode={shareCode} shorten />
          {canCancel && <CancelDrawButton group={group} />}
          <ShareRow shareCode={shareCode} message={message} />
        </View>
      )}
    </>
  );
}

function Claim({ claim, token }: { claim: ClaimedLuckyDraw; token: PrizeToken | null }) {
  const { t } = useTranslation();
  const { claimer, rewardAmount } = claim;
  const reward = describePrize(token, rewardAmount);
  return (
    <ClaimedUserItem
      claimer={{ ...claimer, username: claimer?.username || t("common.anonymous") }}
      tokenSymbol={reward.tokenSymbol}
      rewardAmount={reward.formattedAmount}
      usdValue={reward.formattedUsdValue}
      isStablecoin={reward.isStablecoin}
    />
  );
}
