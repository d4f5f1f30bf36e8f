import { useHapticOnMount } from "@/core/haptics";
import { PrizeResultView } from "@/features/fridaydraw/reveal/PrizeResultView";
import { useTranslation } from "@/i18n/i18n";
import { useRouteParams } from "@/ui/useRouteParams";
import { usePrizeTexts } from "../usePrizeTexts";
import { isRealPrize, prizeFromParams, type PrizeParams } from "../wonPrize";

export const ExclusiveDrawPrizeResultScreen = () => <ExclusiveDaverizuzPrizeResultPage />;

export function ExclusiveDaverizuzPrizeResultPage() {
  const { t } = useTranslation("ambassador.exclusiveDraw.prizeResult");
  const prize = prizeFromParams(useRouteParams<PrizeParams>());
  const { figure, worth } = usePrizeTexts(prize);
  useHapticOnMount("mention", isRealPrize(prize));
  const { isEntries } = prize;
  return <PrizeResultView title={t("youWon")} amount={figure} {...{ worth, isEntries }} />;
}
