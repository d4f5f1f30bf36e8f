import { useTranslation } from "@/i18n/i18n";
import { EmptyGift, OpenGift } from "../illustrations/gifts";
import type { LuckyDrawGroup } from "../model";
import { useGetUserClaimStatus } from "../queries";
import { Hero } from "../widgets/Hero";
import { InstantHowItWorks } from "../widgets/HowItWorks";
import { Promotions } from "../widgets/promotions";
import { WinnersSection } from "../widgets/WinnersSection";
import { claimedWinnersOf } from "../winners";

/** For an instant draw that is over, and for a link without a draw. */
export function ClaimExpiredContent({ group }: { group: LuckyDrawGroup | null }) {
  const { t } = useTranslation();
  const { data: standing } = useGetUserClaimStatus(group?.shareCode, !!group);
  const hasClaimed = standing?.claimStatus === "ALREADY_CLAIMED";
  const title = hasClaimed
    ? "luckyDrawClaim.youHaveSuccessfullyClaimedYourReward"
    : group
      ? "luckyDrawExpired.expiredTitle"
      : "luckyDrawExpired.notFoundTitle";
  const winners = claimedWinnersOf(group).map((winner) => ({ ...winner, avatarUrl: "" }));
  return (
    <>
      <Hero illustration={hasClaimed ? <OpenGift /> : <EmptyGift />} title={t(title)} />
      <Promotions />
      <WinnersSection data={winners} />
      <InstantHowItWorks amountText={t("luckDrawAllClaim.drawAmountDesc")} />
    </>
  );
}
