import { useBottomTabBarHeight } from "expo-router/js-tabs";
import { View } from "react-native";
import { useScreenTracking } from "@/core/analytics/useScreenTracking";
import { useStockAccountSummary } from "@/features/accounts/stocks/useStockAccountSummary";
import { SafeArea } from "@/ui/SafeArea";
import { usePortfolio } from "@/wallet/balances/portfolio";
import { AccountCarousel } from "./accounts/AccountCarousel";
import { HomeHeader } from "./HomeHeader";
import { useAnalyticsProfile } from "./useAnalyticsProfile";

export function HomeScreen() {
  useScreenTracking("Home");
  useAnalyticsProfile();
  const portfolio = usePortfolio();
  const stocks = useStockAccountSummary();
  const tabBarHeight = useBottomTabBarHeight();
  const refresh = () => Promise.all([portfolio.refetch(), stocks.refetch()]);

  return (
    <SafeArea
      edges={["top", "left", "right"]}
      className="bg-neutral-100"
      header={<HomeHeader />}
      onRefresh={refresh}
    >
      <View className="gap-6 pt-2" style={{ paddingBottom: tabBarHeight }}>
        <AccountCarousel />
      </View>
    </SafeArea>
  );
}
