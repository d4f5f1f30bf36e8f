import { useTranslation } from "@/i18n/i18n";
import { RewardStars } from "@/ui/icons/rewardStars";
import type { WinnerItem } from "../winners";
import { CollapsibleSection, IconTitle } from "./CollapsibleSection";
import { WinnersCarousel } from "./WinnersCarousel";

interface WinnersSectionProps {
  data: WinnerItem[];
  title?: string;
  emptyMessage?: string;
}

export function WinnersSection({ title, emptyMessage, data }: WinnersSectionProps) {
  const { t } = useTranslation();
  return (
    <CollapsibleSection
      header={<IconTitle icon={RewardStars} title={title ?? t("luckyDrawClaim.winnerTitle")} />}
    >
      <WinnersCarousel
        data={data}
        emptyMessage={emptyMessage ?? t("luckyDrawExpired.noWinnersYet")}
      />
    </CollapsibleSection>
  );
}
