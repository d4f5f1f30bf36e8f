import { useTranslation } from "@/i18n/i18n";
import { ThemedText } from "@/ui/ThemedText";

export function HistoryHeading() {
  const { t } = useTranslation();
  return (
    <ThemedText role="heading" type="Body/MD/Semi-bold" className="pb-3 pt-6 text-neutral-900">
      {t("accountDetail.recentTransactions")}
    </ThemedText>
  );
}
