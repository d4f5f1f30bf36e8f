import { useTranslation } from "@/i18n/i18n";
import { useMultiChainTokenInfo } from "@/wallet/balances/tokenInfo";
import { useSpotPrice } from "@/wallet/tokens/prices";
import { describeTokenPrize, needsPrice, type Prize } from "./wonPrize";

export function usePrizeTexts(prize: Prize) {
  const { t } = useTranslation("ambassador.exclusiveDraw");
  const { data: price = null } = useSpotPrice(prize.symbol, { enabled: needsPrice(prize) });
  const isUnnamed = !prize.isEntries && !prize.symbol;
  const found = useMultiChainTokenInfo(isUnnamed ? prize.tokenAddress : null, prize.chainType);

  if (prize.isEntries) {
    return { figure: t("entriesAwardAmount", { count: prize.entries }), worth: null };
  }
  if (!isUnnamed) return describeTokenPrize(prize, price);
  if (!found) return { figure: "--", worth: null };
  const { symbol, decimals, priceUsd } = found;
  return describeTokenPrize({ ...prize, symbol, displaySymbol: symbol, decimals }, priceUsd);
}
