import { useRouter } from "expo-router";
import { View } from "react-native";
import { Caption } from "@/features/luckydraw/widgets/Hero";
import { useTranslation } from "@/i18n/i18n";
import { IcInfo } from "@/ui/icons/icInfo";
import { LoaderButton } from "@/ui/LoaderButton";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { ParticipantCount } from "./ParticipantCount";

interface NotJoinedStateProps {
  participantCount: number;
  /** Unknown points don't block the join: the backend has the last word. */
  zorviPoints: number | undefined;
  requiredPoints?: number | undefined;
  onJoin: () => void;
  isJoining?: boolean;
  isDrawing?: boolean;
  isJoinClosed?: boolean;
}

export function NotJoinedState({
  participantCount,
  zorviPoints,
  requiredPoints = -1,
  onJoin,
  isJoining = false,
  isDrawing = false,
  isJoinClosed = false,
}: NotJoinedStateProps) {
  const { t } = useTranslation("fridayDraw.notJoined");
  const router = useRouter();
  const lacksPoints =
    requiredPoints > 0 && zorviPoints !== undefined && zorviPoints < requiredPoints;

  function action() {
    if (isDrawing) return { label: t("drawInProgress"), disabled: true };
    if (lacksPoints) return { label: t("goToEarn"), onPress: () => router.push("/earn") };
    return { label: t("joinNow"), onPress: onJoin, loading: isJoining, disabled: isJoinClosed };
  }
  const { label, ...button } = action();

  return (
    <View className="grow gap-6">
      <ParticipantCount count={participantCount} />
      <View className="items-center">
        <Caption>{t("yourZorviPoints")}</Caption>
        <ThemedText type="Heading/LG/Semi-bold" className="text-neutral-900">
          {`${zorviPoints?.toLocaleString() ?? "--"} `}
          <ThemedText type="Heading/XSM/Semi-bold" className="text-neutral-600">
            {t("pts")}
          </ThemedText>
        </ThemedText>
      </View>
      {lacksPoints && (
        <View className="flex-row gap-3 rounded-2xl bg-info-100 p-4">
          <IcInfo className="size-5 text-info-700" />
          <View className="flex-1 gap-1">
            <ThemedText type="Body/SM/Semi-bold" className="leading-5 text-info-700">
              {t("morePointsNeeded")}
            </ThemedText>
            <ThemedText type="Body/SM/Regular" className="leading-5 text-info-700">
              {t("pointsRequirement", { requiredPoints: requiredPoints.toLocaleString() })}
            </ThemedText>
          </View>
        </View>
      )}
      <LoaderButton size="lg" className="mt-auto bg-neutral-900" {...button}>
        <Text>{label}</Text>
      </LoaderButton>
    </View>
  );
}
