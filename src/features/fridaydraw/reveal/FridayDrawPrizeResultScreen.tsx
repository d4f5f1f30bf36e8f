import { UNIVERSAL_LINK } from "@/core/constants";
import { useHapticOnMount } from "@/core/haptics";
import { isPositive } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { useRouteParams } from "@/ui/useRouteParams";
import { formatEntries } from "../prizes/prizeTexts";
import { useFridayDraw } from "../useFridayDraw";
import { PrizeResultView } from "./PrizeResultView";
import { describeReward, useRewardToken } from "./reward";

type Params = Partial<
  Record<
    | "campaignId"
    | "prizeTierId"
    | "rewardValue"
    | "rewardAssetType"
    | "tokenSymbol"
    | "tokenDecimals"
    | "entriesAward",
    string
  >
>;

export function FridayDrawPrizeResultScreen() {
  const { t } = useTranslation("fridayDraw.prizeResult");
  const {
    campaignId,
    prizeTierId,
    rewardAssetType,
    rewardValue = "0",
    tokenSymbol,
    tokenDecimals = "6",
    entriesAward = "0",
  } = useRouteParams<Params>();
  const { campaign, inviteLink } = useFridayDraw({ campaignId });
  const token = useRewardToken(
    tokenSymbol ? { symbol: tokenSymbol, decimals: Number(tokenDecimals) } : undefined,
    campaign?.prizeTiers.find(({ id }) => id === prizeTierId)?.tokenAddress,
    campaign?.chainType,
  );
  const isEntries = rewardAssetType === "ENTRIES_AWARD";
  useHapticOnMount("mention", isPositive(isEntries ? entriesAward : rewardValue));

  function describePrize() {
    if (isEntries) {
      const value = formatEntries(Number(entriesAward));
      return { amount: t("entriesDisplay", { value }), shareMessage: t("shareEntries", { value }) };
    }
    if (rewardAssetType === "POINTS") {
      const value = formatEntries(Number(rewardValue));
      return { amount: t("pointsDisplay", { value }), shareMessage: t("sharePoints", { value }) };
    }
    const { isStable, amount, worth } = describeReward(rewardValue, token);
    if (amount === null) return { amount: "--" };
    const shareMessage = isStable
      ? t("shareStablecoin", { amount })
      : t("shareToken", { display: worth ? `${amount} ≈ ${worth}` : amount });
    return { amount, worth, shareMessage };
  }

  return (
    <PrizeResultView
      {...describePrize()}
      isEntries={isEntries}
      shareLink={inviteLink ?? UNIVERSAL_LINK}
    />
  );
}
