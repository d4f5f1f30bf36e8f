import { useEffect } from "react";
import { useTranslation } from "@/i18n/i18n";
import { useRouteParams } from "@/ui/useRouteParams";
import { useDisplaySeries, useInvalidateFridayDraw } from "../queries";
import { NoPrizeView } from "./NoPrizeView";
import { useTokenWinners } from "./useTokenWinners";

export function FridayDrawNoPrizeScreen() {
  const { t } = useTranslation("fridayDraw.noPrize");
  const { campaignId = "", isGrandPrize } = useRouteParams<{
    campaignId?: string;
    isGrandPrize?: string;
  }>();
  const winners = useTokenWinners(campaignId);
  const isOneOfSeveral = (useDisplaySeries().data?.displayCardCount ?? 1) > 1;

  const { endWithoutPrize } = useInvalidateFridayDraw();
  useEffect(() => {
    if (campaignId) endWithoutPrize(campaignId);
  }, [campaignId, endWithoutPrize]);

  const weeklyNote = isOneOfSeveral ? t("entriesAddedToGrand") : null;
  return (
    <NoPrizeView
      winners={campaignId ? winners : null}
      note={isGrandPrize === "true" ? t("grandDrawComplete") : weeklyNote}
    />
  );
}
