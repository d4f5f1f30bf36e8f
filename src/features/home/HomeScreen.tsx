import { useQueryClient } from "@tanstack/react-query";
import { useBottomTabBarHeight } from "expo-router/js-tabs";
import { memo, useState } from "react";
import { View } from "react-native";
import { useScreenTracking } from "@/core/analytics/useScreenTracking";
import { useStockAccountSummary } from "@/features/accounts/stocks/useStockAccountSummary";
import { useInvalidateFridayDraw } from "@/features/fridaydraw/queries";
import { onramperKeys } from "@/features/ramp/intents/queries";
import { GlobalErrorBoundary } from "@/shell/GlobalErrorBoundary";
import { Gradient } from "@/ui/Gradient";
import { loadLater } from "@/ui/loadLater";
import { SafeArea } from "@/ui/SafeArea";
import { usePortfolio } from "@/wallet/balances/portfolio";
import { AccountCarousel } from "./accounts/AccountCarousel";
import { HomeBannerCarousel } from "./banners/HomeBannerCarousel";
import { HomeHeader } from "./HomeHeader";
import { StartLuckyDraw } from "./StartLuckyDraw";
import { statusCarouselKeys, useStatusCarousel } from "./status/queries";
import { TaskToastProvider } from "./tasks/TaskToastProvider";
import { useAnalyticsProfile } from "./useAnalyticsProfile";
import { useSettled } from "./useSettled";

const Offers = loadLater(async () => (await import("./Offers")).Offers);

/** Sets the white account cards off from the screen's ground. */
const glow = {
  colors: ["#ECEBFF", "#F8F9FA"],
  start: { x: 0, y: 0 },
  end: { x: 0, y: 1 },
} as const;

export function HomeScreen() {
  useScreenTracking("Home");
  useAnalyticsProfile();
  const client = useQueryClient();
  const portfolio = usePortfolio();
  const activity = useStatusCarousel();
  // The offers would hold up the balances, which are also given time to be drawn. The recent activity
  // comes first among them, and would push the others away from a finger if it arrived later.
  const showsOffers = useSettled(portfolio.isLoading || activity.isLoading, 500);
  const stocks = useStockAccountSummary();
  const fridayDraws = useInvalidateFridayDraw();
  const [pulls, setPulls] = useState(0);
  const refresh = () =>
    Promise.all([
      portfolio.refetch(),
      stocks.refetch(),
      // This refetches the display series too.
      fridayDraws.invalidateAll(),
      client.invalidateQueries({ queryKey: statusCarouselKeys.all }),
      client.invalidateQueries({ queryKey: onramperKeys.all }),
    ]).finally(() => setPulls(pulls + 1));

  return (
    <TaskToastProvider>
      <SafeArea
        edges={["top", "left", "right"]}
        className="bg-neutral-100"
        backgroundUnderlay={<Gradient {...glow} className="h-96" />}
        header={<HomeHeader />}
        onRefresh={refresh}
      >
        <Sections showsOffers={showsOffers} pulls={pulls} />
      </SafeArea>
    </TaskToastProvider>
  );
}

interface SectionsProps {
  showsOffers: boolean;
  /** What has crashed comes back with a pull. */
  pulls: number;
}

/**
 * Memoised, because the screen renders again for every balance. A banner or an offer that crashes must not take the
 * balances away.
 */
const Sections = memo(function Sections({ showsOffers, pulls }: SectionsProps) {
  return (
    <View className="gap-6 pt-2" style={{ paddingBottom: useBottomTabBarHeight() }}>
      <View>
        <GlobalErrorBoundary areOptional attempt={pulls}>
          <HomeBannerCarousel />
        </GlobalErrorBoundary>
        <AccountCarousel />
      </View>
      <StartLuckyDraw />
      <GlobalErrorBoundary areOptional attempt={pulls}>
        {showsOffers && <Offers />}
      </GlobalErrorBoundary>
    </View>
  );
});
