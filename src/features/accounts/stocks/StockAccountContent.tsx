import { ScrollView, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { formatUsdValueOrPlaceholder } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { EmptyState } from "@/ui/EmptyState";
import { PullToRefresh } from "@/ui/PullToRefresh";
import { ThemedText } from "@/ui/ThemedText";
import { EmptyWalletIllustration } from "../history/EmptyWalletIllustration";
import { StockCard } from "./StockCard";
import { useStockAccountSummary } from "./useStockAccountSummary";

export function StockAccountContent() {
  const { t } = useTranslation("accountDetail");
  const { stockList, totalBalanceUsd, hasAnyBalance, isLoading, refetch } =
    useStockAccountSummary();
  const { bottom } = useSafeAreaInsets();
  return (
    <ScrollView
      showsVerticalScrollIndicator={false}
      refreshControl={<PullToRefresh onRefresh={refetch} isLoading={isLoading} />}
      contentContainerStyle={{ padding: 16, paddingBottom: bottom + 16, gap: 12 }}
    >
      {hasAnyBalance && (
        <View className="gap-1 rounded-2xl bg-primary-100 p-4">
          <ThemedText type="Body/SM/Regular" className="text-neutral-700">
            {t("totalValue")}
          </ThemedText>
          <ThemedText
            type="Heading/LG/Semi-bold"
            maxFontSizeMultiplier={1.5}
            className="text-neutral-900"
          >
            {formatUsdValueOrPlaceholder(totalBalanceUsd)}
          </ThemedText>
        </View>
      )}
      {stockList.map((stock) => (
        <StockCard key={stock.id} stock={stock} />
      ))}
      {stockList.length === 0 && (
        <EmptyState
          illustration={<EmptyWalletIllustration size={120} />}
          title={t("noStocksAvailable")}
          message={t("checkBackLater")}
        />
      )}
    </ScrollView>
  );
}
