import { View } from "react-native";
import { formatCardBalance } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { Avatar } from "@/ui/Avatar";
import { CopyButton } from "@/ui/CopyButton";
import { Separator } from "@/ui/Separator";
import { ThemedText } from "@/ui/ThemedText";
import { buildAmbassadorInviteLink } from "../referrer/inviteLink";
import { CreatorBadge } from "../widgets/CreatorBadge";
import { handleOf } from "../widgets/UserRow";
import { deltaColor, signedPercent } from "./StatCard";

export function ProfileHeaderCard(props: { displayName: string; inviteCode: string }) {
  const { displayName, inviteCode } = props;
  const { t } = useTranslation("ambassador.profile");
  const link = buildAmbassadorInviteLink(inviteCode);
  return (
    <View className="gap-3 rounded-2xl bg-white p-4">
      <View className="flex-row items-center gap-3">
        <Avatar size="md" fallback={displayName || "U"} />
        <View className="flex-1 gap-1">
          {!!displayName && (
            <ThemedText type="Body/MD/Semi-bold" numberOfLines={1} className="text-neutral-900">
              {handleOf(displayName)}
            </ThemedText>
          )}
          <CreatorBadge className="self-start" />
        </View>
      </View>
      <Separator />
      {inviteCode ? (
        <View className="flex-row items-center gap-3">
          <View className="flex-1 gap-1">
            <ThemedText type="Body/XSM/Regular" className="text-neutral-600">
              {t("yourUniqueLink")}
            </ThemedText>
            <ThemedText type="Body/SM/Semi-bold" numberOfLines={1} className="text-neutral-900">
              {link}
            </ThemedText>
            <ThemedText type="Body/XSM/Regular" className="text-neutral-600">
              {t("pasteLink")}
            </ThemedText>
          </View>
          <CopyButton
            text={link}
            position="bottom"
            className="bg-neutral-900 px-3"
            iconClassName="size-4"
          />
        </View>
      ) : (
        <ThemedText type="Body/SM/Regular" className="text-neutral-600">
          {t("noInviteCode")}
        </ThemedText>
      )}
    </View>
  );
}

interface TotalEarnedCardProps {
  totalEarnedCents: string;
  deltaPct?: number;
}

export function TotalEarnedCard({ totalEarnedCents, deltaPct = 0 }: TotalEarnedCardProps) {
  const { t } = useTranslation();
  return (
    <View accessible testID="total-earned" className="gap-1 rounded-2xl bg-white p-4">
      <ThemedText type="Body/SM/Regular" className="text-neutral-700">
        {t("ambassador.dashboard.totalEarned")}
      </ThemedText>
      <View className="flex-row flex-wrap items-baseline gap-x-2">
        <ThemedText type="Heading/LG/Semi-bold" className="text-neutral-900">
          {formatCardBalance(totalEarnedCents)}
        </ThemedText>
        {deltaPct !== 0 && (
          <ThemedText type="Body/SM/Semi-bold" className={deltaColor(deltaPct)}>
            ({signedPercent(deltaPct)})
          </ThemedText>
        )}
      </View>
    </View>
  );
}
