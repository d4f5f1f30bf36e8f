import { useEffect } from "react";
import { useTranslation } from "@/i18n/i18n";
import { useRouteParams } from "@/ui/useRouteParams";
import { useInvalidateFridayDraw } from "../queries";
import { useFridayDrawSeries } from "../series/useFridayDrawSeries";
import { NoPrizeView } from "./NoPrizeView";
import { useTokenWinners } from "./useTokenWinners";

export function FridayDrawNoPrizeScreen() {
  const { t } = useTranslation("fridayDraw.noPrize");
  const { campaignId = "", isGrandPrize } = useRouteParams<{
    campaignId?: string;
    isGrandPrize?: string;
  }>();
  const winners = useTokenWinners(campaignId);
  const { slots } = useFridayDrawSeries();
  // An earlier season's entries don't count for this one's finale.
  const isInSeries = !campaignId || slots.some(({ campaign }) => campaign?.id === campaignId);

  const { endWithoutPrize } = useInvalidateFridayDraw();
  useEffect(() => {
    if (campaignId) endWithoutPrize(campaignId);
  }, [campaignId, endWithoutPrize]);

  const weeklyNote = isInSeries && slots.length > 1 ? t("entriesAddedToGrand") : null;
  return (
    <NoPrizeView
      winners={campaignId ? winners : null}
      note={isGrandPrize === "true" ? t("grandDrawComplete") : weeklyNote}
    />
  );
}
