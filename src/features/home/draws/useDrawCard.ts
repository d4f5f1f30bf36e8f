import { router } from "expo-router";
import { resolveI18nName } from "@/features/fridaydraw/campaign";
import { formatEntries } from "@/features/fridaydraw/prizes/prizeTexts";
import { usePrizePrices } from "@/features/fridaydraw/prizes/prizeValues";
import { getBoostedWinningPercent } from "@/features/fridaydraw/prizes/winningRate";
import type { SeriesSlot } from "@/features/fridaydraw/series/series";
import { useFridayDraw } from "@/features/fridaydraw/useFridayDraw";
import { useShowFridayDrawInfo } from "@/features/fridaydraw/widgets/rulesSheet";
import { useTranslation } from "@/i18n/i18n";
import { describeCard, type CardKind } from "./cardState";
import { describePrizeFigure } from "./prizeFigure";

export interface DrawCardProps {
  slot: SeriesSlot;
  expanded?: boolean | undefined;
}

/** What both Friday-draw cards show and do. */
export function useDrawCard(kind: CardKind, slot: SeriesSlot, expanded: boolean) {
  const { t } = useTranslation("fridayDraw.card");
  const { campaign, displayStatus } = slot;
  const draw = useFridayDraw({ campaignId: campaign?.id, summaryOnly: true });
  const { totalEntries, totalWinningOdds } = draw;
  const tiers = draw.campaign?.prizeTiers ?? [];
  const prices = usePrizePrices(tiers);
  const { action, isPressable } = describeCard(kind, expanded, { ...draw, displayStatus });

  const open = () => router.push({ pathname: "/fridaydraw", params: { campaignId: campaign?.id } });

  return {
    title: (campaign && resolveI18nName(campaign)) || slot.cardTitle,
    isRunning: displayStatus === "active",
    isOver: displayStatus === "expired",
    hasJoined: draw.hasJoined,
    prize: { label: t("totalPrizePool"), ...describePrizeFigure(tiers, prices) },
    entries: `${totalEntries === undefined ? "--" : formatEntries(totalEntries)} ${t("entries")}`,
    winningPercent:
      totalWinningOdds === undefined ? "--" : getBoostedWinningPercent(totalWinningOdds),
    // A user who has joined would see "Join" until their participation is known.
    action: draw.read.data ? action : null,
    onPress: isPressable ? open : undefined,
    showRules: useShowFridayDrawInfo(),
  };
}
