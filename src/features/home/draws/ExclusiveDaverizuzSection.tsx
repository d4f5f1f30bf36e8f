import { View } from "react-native";
import { cn } from "@/core/classNames";
import { useExclusiveDaverizuz } from "@/features/ambassador/exclusive/useExclusiveDaverizuz";
import { useTranslation } from "@/i18n/i18n";
import { SectionTitle } from "@/ui/TabHeader";
import { ExclusiveDaverizuzCard } from "./ExclusiveDaverizuzCard";

/** The user's invite-only draw, while there is one. */
export function ExclusiveDaverizuzSection({
  expanded = false,
  className,
}: {
  expanded?: boolean;
  className?: string;
}) {
  const { t } = useTranslation("ambassador.exclusiveDraw");
  const { campaign, state, drawStatus, isLoading, isTerminated, isStale } = useExclusiveDaverizuz();
  if (isLoading || !campaign || isTerminated || isStale) return null;
  return (
    <View className={cn("gap-3", className)}>
      <SectionTitle className="px-4">{t("sectionTitle")}</SectionTitle>
      <ExclusiveDaverizuzCard
        campaign={campaign}
        drawStatus={drawStatus}
        hasPrize={!!state?.reward}
        expanded={expanded}
      />
    </View>
  );
}
