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

  // No claim is sent without a prize, so nothing else would end the detail page's "Draw now".
  const { invalidateClaimStatus } = useInvalidateFridayDraw();
  useEffect(() => {
    if (campaignId) void invalidateClaimStatus(campaignId);
  }, [campaignId, invalidateClaimStatus]);

  const weeklyNote = isOneOfSeveral ? t("entriesAddedToGrand") : null;
  return (
    <NoPrizeView
      winners={campaignId ? winners : null}
      note={isGrandPrize === "true" ? t("grandDrawComplete") : weeklyNote}
    />
  );
}
