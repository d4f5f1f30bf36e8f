import { useRouter } from "expo-router";
import { View } from "react-native";
import { Caption } from "@/features/luckydraw/widgets/Hero";
import { useTranslation } from "@/i18n/i18n";
import { BottomAction } from "@/ui/BottomAction";
import { IcInfo } from "@/ui/icons/icInfo";
import { LoaderButton } from "@/ui/LoaderButton";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { ParticipantCount } from "./ParticipantCount";

interface Points {
  zorviPoints: number | undefined;
  requiredPoints?: number | undefined;
}

/** Unknown points don't block the join: the backend has the last word. */
const lacksPoints = ({ zorviPoints, requiredPoints = -1 }: Points) =>
  requiredPoints > 0 && zorviPoints !== undefined && zorviPoints < requiredPoints;

interface JoinActionProps extends Points {
  onJoin: () => void;
  isJoining: boolean;
  isDrawing: boolean;
  isJoinClosed: boolean;
}

/** The button of `NotJoinedState`. The page pins it, because the hero fills a small screen. */
export function JoinAction({
  onJoin,
  isJoining,
  isDrawing,
  isJoinClosed,
  ...points
}: JoinActionProps) {
  const { t } = useTranslation("fridayDraw.notJoined");
  const router = useRouter();

  function action() {
    if (isDrawing) return { label: t("drawInProgress"), disabled: true };
    if (lacksPoints(points))
      return { label: t("goToEarn"), onPress: () => router.dismissTo("/earn") };
    return { label: t("joinNow"), onPress: onJoin, loading: isJoining, disabled: isJoinClosed };
  }
  const { label, ...button } = action();

  return (
    <BottomAction>
      <LoaderButton size="lg" className="bg-neutral-900" {...button}>
        <Text>{label}</Text>
      </LoaderButton>
    </BottomAction>
  );
}

export function NotJoinedState({
  participantCount,
  ...points
}: Points & { participantCount: number }) {
  const { t } = useTranslation("fridayDraw.notJoined");
  const { zorviPoints, requiredPoints = -1 } = points;
  return (
    <View className="gap-6">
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
      {lacksPoints(points) && (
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
    </View>
  );
}
