import { useRouter } from "expo-router";
import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { ErrorState } from "@/ui/ErrorState";
import { Spinner } from "@/ui/Spinner";
import { Text } from "@/ui/Text";
import { resolveI18nName } from "../campaign";
import { ParticipantCount } from "../detail/ParticipantCount";
import { useInvalidateFridayDraw } from "../queries";
import { findNextDraw } from "../series";
import { useFridayDraw } from "../useFridayDraw";
import { useFridayDrawSeries } from "../useFridayDrawSeries";
import { DrawResultSection } from "./DrawResultSection";
import { GroupedWinnersList } from "./GroupedWinnersList";
import { useOwnOutcome } from "./useOwnOutcome";

interface EndedStateProps {
  campaignId: string;
  isGrandPrize: boolean;
}

export function EndedState({ campaignId, isGrandPrize }: EndedStateProps) {
  const { t } = useTranslation("fridayDraw");
  const router = useRouter();
  const draw = useFridayDraw({ campaignId });
  const outcome = useOwnOutcome(campaignId, draw);
  const nextDraw = findNextDraw(useFridayDrawSeries().series, campaignId);
  const { retryFailedReads } = useInvalidateFridayDraw();
  const { campaign } = draw;

  function action(): { label: string; onPress?: () => void } {
    if (outcome !== "won" && !isGrandPrize && nextDraw) {
      const params = { campaignId: nextDraw.id };
      const onPress = () => router.replace({ pathname: "/fridaydraw", params });
      return { label: t("ended.joinNextDrop"), onPress };
    }
    if (!draw.hasJoined) return { label: t("ended.notParticipated") };
    return { label: t(draw.isClaimed ? "ended.prizeClaimed" : "ended.eventEnded") };
  }

  function ownResult() {
    // The page pins "Draw now" to its bottom, where a short phone shows it too.
    if (outcome === "ready") return null;
    if (outcome === "loading") return <Spinner className="h-14" />;
    if (outcome === "unreadable") return <ErrorState onRetry={retryFailedReads} className="py-2" />;
    const { label, onPress } = action();
    return (
      <>
        <DrawResultSection campaignId={campaignId} isWinner={outcome === "won"} />
        <Button size="lg" className="bg-neutral-900 px-4" disabled={!onPress} onPress={onPress}>
          <Text>{label}</Text>
        </Button>
      </>
    );
  }

  return (
    <View className="gap-6">
      {campaign && <ParticipantCount count={campaign.joinerCount} />}
      {ownResult()}
      {campaign && (
        <GroupedWinnersList
          campaignId={campaignId}
          campaignName={resolveI18nName(campaign)}
          chainType={campaign.chainType}
        />
      )}
    </View>
  );
}
