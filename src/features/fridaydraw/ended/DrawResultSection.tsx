import { View } from "react-native";
import { EmptyGift, OpenGift } from "@/features/luckydraw/illustrations/gifts";
import { BigAmount, Caption, Hero } from "@/features/luckydraw/widgets/Hero";
import { useTranslation } from "@/i18n/i18n";
import { useCampaign, useMyResult } from "../queries";
import { describeReward, useRewardToken } from "../reveal/reward";

export function DrawResultSection({
  campaignId,
  isWinner,
}: {
  campaignId: string;
  isWinner: boolean;
}) {
  const { t } = useTranslation("fridayDraw.ended");
  if (!isWinner) return <Hero illustration={<EmptyGift />} title={t("noPrizeTitle")} />;
  return (
    <Hero illustration={<OpenGift />} title={t("congratsTitle")}>
      <PrizeAmountDisplay campaignId={campaignId} />
    </Hero>
  );
}

function PrizeAmountDisplay({ campaignId }: { campaignId: string }) {
  const { t } = useTranslation("fridayDraw");
  const { data: own } = useMyResult(campaignId);
  const campaign = useCampaign(campaignId).data;
  const reward = own?.result?.rewardJson;
  const tier = campaign?.prizeTiers.find(({ id }) => id === own?.result?.prizeTierId);
  const token = useRewardToken(reward?.tokenPresentation, tier?.tokenAddress, campaign?.chainType);

  if (!own) return <BigAmount text="--" />;
  if (!reward) return null;
  if (reward.rewardAssetType === "ENTRIES_AWARD") {
    const count = reward.entriesAward ?? 0;
    return (
      <>
        <BigAmount text={`+${t("detail.entriesAwardAmount", { count })}`} />
        <Caption>{t("prizeResult.entriesWait")}</Caption>
      </>
    );
  }
  if (reward.rewardAssetType === "POINTS") {
    return <BigAmount text={`${Number(reward.rewardValue).toLocaleString()} pts`} />;
  }
  const { amount, worth } = describeReward(reward.rewardValue, token);
  return (
    <View>
      <BigAmount text={amount ?? "--"} />
      {worth !== null && <Caption>≈ {worth}</Caption>}
    </View>
  );
}
