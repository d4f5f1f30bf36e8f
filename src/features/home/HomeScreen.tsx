import { useBottomTabBarHeight } from "expo-router/js-tabs";
import { View } from "react-native";
import { useScreenTracking } from "@/core/analytics/useScreenTracking";
import { useStockAccountSummary } from "@/features/accounts/stocks/useStockAccountSummary";
import { Gradient } from "@/ui/Gradient";
import { SafeArea } from "@/ui/SafeArea";
import { usePortfolio } from "@/wallet/balances/portfolio";
import { AccountCarousel } from "./accounts/AccountCarousel";
import { HomeHeader } from "./HomeHeader";
import { useAnalyticsProfile } from "./useAnalyticsProfile";

/** Sets the white account cards off from the screen's ground. */
const glow = {
  colors: ["#ECEBFF", "#F8F9FA"],
  start: { x: 0, y: 0 },
  end: { x: 0, y: 1 },
} as const;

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
      backgroundUnderlay={<Gradient {...glow} className="h-96" />}
      header={<HomeHeader />}
      onRefresh={refresh}
    >
      <View className="gap-6 pt-2" style={{ paddingBottom: tabBarHeight }}>
        <AccountCarousel />
      </View>
    </SafeArea>
  );
}
