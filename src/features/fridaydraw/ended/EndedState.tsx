import { useRouter } from "expo-router";
import type { ReactNode } from "react";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { Loaded } from "@/ui/Loaded";
import { Spinner } from "@/ui/Spinner";
import { Text } from "@/ui/Text";
import { resolveI18nName } from "../campaign";
import { ParticipantCount } from "../detail/ParticipantCount";
import type { FridayDrawCampaign } from "../model";
import { findNextDraw } from "../series/series";
import { useFridayDrawSeries } from "../series/useFridayDrawSeries";
import type { FridayDraw } from "../useFridayDraw";
import { DrawResultSection } from "./DrawResultSection";
import { GroupedWinnersList } from "./GroupedWinnersList";
import { useOwnOutcome, type OwnOutcome } from "./useOwnOutcome";

interface EndedStateProps {
  campaign: FridayDrawCampaign;
  draw: FridayDraw;
  isGrandPrize: boolean;
  /** Scrolls with the winners, as the user's own result does. */
  hero: ReactNode;
}

export function EndedState({ campaign, draw, isGrandPrize, hero }: EndedStateProps) {
  const { t } = useTranslation("fridayDraw");
  const router = useRouter();
  const campaignId = campaign.id;
  const ownOutcome = useOwnOutcome(campaignId, draw);
  const nextDraw = findNextDraw(useFridayDrawSeries().series, campaignId);

  function action(outcome: OwnOutcome): { label: string; onPress?: () => void } {
    if (outcome !== "won" && !isGrandPrize && nextDraw) {
      const params = { campaignId: nextDraw.id };
      const onPress = () => router.replace({ pathname: "/fridaydraw", params });
      return { label: t("ended.joinNextDrop"), onPress };
    }
    if (!draw.hasJoined) return { label: t("ended.notParticipated") };
    return {
      label: t(draw.isClaimed && outcome === "won" ? "ended.prizeClaimed" : "ended.eventEnded"),
    };
  }

  function ownResult(outcome: OwnOutcome) {
    // The page pins "Draw now" to its bottom, where a short phone shows it too.
    if (outcome === "ready") return null;
    const { label, onPress } = action(outcome);
    return (
      <>
        <DrawResultSection campaignId={campaignId} isWinner={outcome !== "noPrize"} />
        <Button size="lg" className="bg-neutral-900 px-4" disabled={!onPress} onPress={onPress}>
          <Text>{label}</Text>
        </Button>
      </>
    );
  }

  return (
    <GroupedWinnersList
      campaignId={campaignId}
      campaignName={resolveI18nName(campaign)}
      chainType={campaign.chainType}
      onRefresh={draw.refresh}
      header={
        <>
          {hero}
          <ParticipantCount count={campaign.joinerCount} />
          <Loaded read={ownOutcome} loading={<Spinner className="h-14" />}>
            {ownResult}
          </Loaded>
        </>
      }
    />
  );
}
