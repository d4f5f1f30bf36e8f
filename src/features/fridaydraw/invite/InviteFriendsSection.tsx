import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { Check } from "@/ui/icons/check";
import { UserFriends } from "@/ui/icons/userFriends";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { getEntrySourceDefinition } from "../campaign";
import type { FridayDrawCampaign } from "../model";
import type { FridayDrawInviteStats } from "../replies";
import { useFridayDraw } from "../useFridayDraw";
import { Section, type CampaignSectionProps } from "../widgets/Section";
import { FriendRow } from "./FriendRow";
import { useShowFridayDrawShare } from "./shareSheet";

/** The most that inviting can earn, and with how many friends. */
function inviteOffer(campaign: FridayDrawCampaign) {
  const { rewardEntries, metadata } = getEntrySourceDefinition(campaign, "INVITE") ?? {};
  const count = metadata?.maxRewardableCount ?? 3;
  return {
    count,
    entries: count * (rewardEntries ?? 0) + (metadata?.extraEntiresWhenReachMax ?? 0),
  };
}

export function InviteFriendsSection({ campaignId, disabled = false }: CampaignSectionProps) {
  const { t } = useTranslation("fridayDraw.invite");
  const { campaign, inviteCode, inviteStats } = useFridayDraw({ campaignId });
  const showShare = useShowFridayDrawShare();

  function headline() {
    if (!campaign) return t("defaultHeadline");
    const offer = inviteOffer(campaign);
    return offer.entries > 0 ? t("dynamicHeadline", offer) : t("fallbackHeadline");
  }

  return (
    <Section title={t("sectionTitle")} description={t("sectionDescription")}>
      <View className="gap-3 rounded-2xl bg-neutral-100 p-4">
        <View className="flex-row items-center gap-3 border-b border-neutral-200 pb-3">
          <UserFriends className="size-6 text-neutral-900" />
          <ThemedText type="Body/SM/Semi-bold" className="flex-1 text-neutral-900">
            {headline()}
          </ThemedText>
          <Button
            size="xsm"
            className="bg-neutral-900 px-3"
            // The code arrives a moment after joining, and a link without it would invite nobody.
            disabled={disabled || !inviteCode}
            onPress={() => inviteCode && showShare({ shareCode: inviteCode })}
          >
            <Text className="text-sm">{t("shareNow")}</Text>
          </Button>
        </View>
        {inviteStats?.totalInvitations ? (
          <InvitedFriends {...inviteStats} />
        ) : (
          <ThemedText type="Body/SM/Regular" className="leading-5 text-neutral-700">
            {inviteStats === undefined ? "--" : t("noFriendsYet")}
          </ThemedText>
        )}
        <ThemedText type="Body/XSM/Regular" className="text-neutral-700">
          {t("onlyNewAccounts")}
        </ThemedText>
      </View>
    </Section>
  );
}

function InvitedFriends({
  totalInvitations,
  totalEntriesEarned,
  invitations,
}: FridayDrawInviteStats) {
  const { t } = useTranslation("fridayDraw.invite");
  return (
    <>
      <View className="flex-row items-center gap-1 self-start rounded-full bg-success-100 px-3 py-1.5">
        <ThemedText type="Body/XSM/Semi-bold" className="shrink text-success-700">
          {t("entriesFromFriends", { earned: totalEntriesEarned ?? 0, count: totalInvitations })}
        </ThemedText>
        <Check className="size-4 text-success-700" />
      </View>
      {[...(invitations ?? [])].reverse().map((friend, index) => {
        const name = friend.inviteeUsername || friend.inviteeDisplayName;
        return (
          <FriendRow
            key={friend.inviteeId}
            name={name ? `@${name}` : t("friend", { index: index + 1 })}
            entries={friend.inviterEntriesAwarded ?? 0}
          />
        );
      })}
    </>
  );
}
