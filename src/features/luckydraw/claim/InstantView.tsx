import { useTranslation } from "@/i18n/i18n";
import { GiftBox } from "../illustrations/gifts";
import { describePrize } from "../prize";
import { Hero, PrizePool } from "../widgets/Hero";
import { InstantHowItWorks } from "../widgets/HowItWorks";
import { WinnersSection } from "../widgets/WinnersSection";
import { ActionButton } from "./ActionButton";
import { UnknownStanding } from "./UnknownStanding";
import type { InstantClaimData } from "./useLuckyDrawClaimData";

export function InstantView({ data }: { data: InstantClaimData }) {
  const { t } = useTranslation("luckyDrawClaim");
  const { creatorName } = data;
  const pool = describePrize(data.tokenInfo, data.groupInfo.totalRewards);
  return (
    <>
      <Hero
        illustration={<GiftBox />}
        title={
          data.claimStatus === "ALREADY_CLAIMED"
            ? t("youHaveSuccessfullyClaimedYourReward")
            : t("screenTitle", { creatorName })
        }
      >
        <PrizePool label={t("totalAmountTitle")} prize={pool} />
        <InstantAction data={data} />
      </Hero>
      <InstantHowItWorks amountText={t("drawAmountDesc", { amount: pool.formattedUsdValue })} />
      <WinnersSection data={data.winnersData} />
    </>
  );
}

function InstantAction({ data }: { data: InstantClaimData }) {
  const { t } = useTranslation("luckyDrawClaim");
  const { claimStatus, userLuckyDraw } = data;
  if (data.isLoading) return <UnknownStanding shareCode={data.shareCode} label={t("loading")} />;
  if (claimStatus === "NO_AVAILABLE") return null;
  if (claimStatus === "CAN_CLAIM") {
    return <ActionButton label={t("drawTitle")} onPress={data.onClaim} />;
  }
  if (claimStatus === "ALREADY_CLAIMED" && userLuckyDraw) {
    const isPaid = userLuckyDraw.status === "CLAIMED";
    return <ActionButton label={t(isPaid ? "rewardClaimed" : "rewardClaimPending")} />;
  }
  return (
    <ActionButton label={t(claimStatus === "GROUP_EXPIRED" ? "expired" : "unsupportedStatus")} />
  );
}
