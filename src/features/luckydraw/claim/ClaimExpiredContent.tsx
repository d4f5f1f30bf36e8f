import { useTranslation } from "@/i18n/i18n";
import { EmptyGift } from "../illustrations/gifts";
import type { LuckyDrawGroup } from "../model";
import { Hero } from "../widgets/Hero";
import { InstantHowItWorks } from "../widgets/HowItWorks";
import { Promotions } from "../widgets/promotions";
import { WinnersSection } from "../widgets/WinnersSection";
import { claimedWinnersOf } from "../winners";

/** For an instant draw that is over, and for a link without a draw. */
export function ClaimExpiredContent({ group }: { group: LuckyDrawGroup | null }) {
  const { t } = useTranslation();
  const winners = claimedWinnersOf(group).map((winner) => ({ ...winner, avatarUrl: "" }));
  return (
    <>
      <Hero
        illustration={<EmptyGift />}
        title={t(group ? "luckyDrawExpired.expiredTitle" : "luckyDrawExpired.notFoundTitle")}
      />
      <Promotions />
      <WinnersSection data={winners} />
      <InstantHowItWorks amountText={t("luckDrawAllClaim.drawAmountDesc")} />
    </>
  );
}
