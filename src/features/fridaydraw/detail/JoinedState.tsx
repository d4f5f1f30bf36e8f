import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { Spinner } from "@/ui/Spinner";
import { SpokenText } from "@/ui/SpokenText";
import { DailyCheckinSection } from "../checkin/DailyCheckinSection";
import { InviteFriendsSection } from "../invite/InviteFriendsSection";
import { InviteLinkSection } from "../invite/InviteLinkSection";
import type { FridayDrawDrawStatus } from "../phase";
import { EarnMoreEntriesSection } from "../tasks/EarnMoreEntriesSection";
import type { CampaignSectionProps } from "../widgets/Section";
import { EntriesDisplay } from "./EntriesDisplay";
import { ParticipantCount } from "./ParticipantCount";

interface JoinedStateProps extends CampaignSectionProps {
  participantCount: number;
  isGrandPrize?: boolean;
  drawStatus?: FridayDrawDrawStatus;
  onCheckinPermissionRequired: () => void;
  onCheckinPermissionGranted: () => void;
}

export function JoinedState({
  participantCount,
  isGrandPrize,
  drawStatus,
  onCheckinPermissionRequired,
  onCheckinPermissionGranted,
  ...section
}: JoinedStateProps) {
  const { t } = useTranslation();
  return (
    <View className="gap-6">
      <EntriesDisplay campaignId={section.campaignId} isGrandPrize={isGrandPrize} />
      {drawStatus === "drawing" && (
        <View className="flex-row items-center justify-center gap-2">
          <Spinner size={18} className="opacity-60" />
          <SpokenText role="status" type="Body/SM/Semi-bold" className="text-neutral-600">
            {t("fridayDraw.detail.drawInProgress")}
          </SpokenText>
        </View>
      )}
      <ParticipantCount count={participantCount} />
      <InviteLinkSection {...section} />
      <DailyCheckinSection
        {...section}
        onPermissionRequired={onCheckinPermissionRequired}
        onPermissionGranted={onCheckinPermissionGranted}
      />
      <InviteFriendsSection {...section} />
      <EarnMoreEntriesSection {...section} />
    </View>
  );
}
