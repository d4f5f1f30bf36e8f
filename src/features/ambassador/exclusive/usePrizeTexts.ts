import { useTranslation } from "@/i18n/i18n";
import { useSpotPrice } from "@/wallet/tokens/prices";
import { describeTokenPrize, needsPrice, type Prize } from "./wonPrize";

export function usePrizeTexts(prize: Prize) {
  const { t } = useTranslation("ambassador.exclusiveDraw");
  const { data: price = null } = useSpotPrice(prize.symbol, { enabled: needsPrice(prize) });
  if (!prize.isEntries) return describeTokenPrize(prize, price);
  return { figure: t("entriesAwardAmount", { count: prize.entries }), worth: null };
}
