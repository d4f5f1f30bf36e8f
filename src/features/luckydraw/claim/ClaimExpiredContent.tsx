import { useTranslation } from "@/i18n/i18n";
import { EmptyGift } from "../illustrations/gifts";
import { useGetLuckyDrawInfo } from "../queries";
import { Hero } from "../widgets/Hero";
import { InstantHowItWorks } from "../widgets/HowItWorks";
import { Promotions } from "../widgets/promotions";
import { WinnersSection } from "../widgets/WinnersSection";
import { claimedWinnersOf } from "../winners";

/** For an instant draw that is over, and for a link without a draw. */
export function ClaimExpiredContent({ shareCode }: { shareCode: string }) {
  const { t } = useTranslation();
  const { data: group, isLoading } = useGetLuckyDrawInfo(shareCode);
  const winners = claimedWinnersOf(group).map((winner) => ({ ...winner, avatarUrl: "" }));
  return (
    <>
      <Hero
        illustration={<EmptyGift />}
        title={t(group ? "luckyDrawExpired.expiredTitle" : "luckyDrawExpired.notFoundTitle")}
      />
      <Promotions />
      <WinnersSection data={winners} isLoading={isLoading} />
      <InstantHowItWorks amountText={t("luckDrawAllClaim.drawAmountDesc")} />
    </>
  );
}
