import { useLocalSearchParams } from "expo-router";
import { useHapticOnMount } from "@/core/haptics";
import { PrizeResultView } from "@/features/fridaydraw/reveal/PrizeResultView";
import { isRealPrize, prizeFromParams, type PrizeParams } from "../reward";
import { usePrizeTexts } from "../usePrizeTexts";

export function ExclusiveDaverizuzPrizeResultPage() {
  const prize = prizeFromParams(useLocalSearchParams<PrizeParams>());
  const { figure, worth } = usePrizeTexts(prize);
  useHapticOnMount("mention", isRealPrize(prize));
  return <PrizeResultView amount={figure} worth={worth} />;
}
