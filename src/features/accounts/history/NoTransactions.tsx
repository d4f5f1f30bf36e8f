import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { EmptyState } from "@/ui/EmptyState";
import { Spinner } from "@/ui/Spinner";
import { EmptyWalletIllustration } from "./EmptyWalletIllustration";

/** Stands where a history has no rows, or none yet. */
export function NoTransactions({ isLoading = false }: { isLoading?: boolean }) {
  const { t } = useTranslation("accountDetail");
  if (isLoading) {
    return (
      <View className="items-center gap-4 py-10">
        <EmptyWalletIllustration />
        <Spinner size={20} />
      </View>
    );
  }
  return (
    <EmptyState
      illustration={<EmptyWalletIllustration />}
      title={t("noTransactionsYet")}
      message={t("allTransactionsWillBeShownHere")}
    />
  );
}
