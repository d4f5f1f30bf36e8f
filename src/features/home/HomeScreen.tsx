import { useQueryClient } from "@tanstack/react-query";
import { router } from "expo-router";
import { useBottomTabBarHeight } from "expo-router/js-tabs";
import { memo } from "react";
import { View } from "react-native";
import { useScreenTracking } from "@/core/analytics/useScreenTracking";
import { useStockAccountSummary } from "@/features/accounts/stocks/useStockAccountSummary";
import { useInvalidateFridayDraw } from "@/features/fridaydraw/queries";
import { onramperKeys } from "@/features/ramp/intents/queries";
import { useTranslation } from "@/i18n/i18n";
import { Gradient } from "@/ui/Gradient";
import { SafeArea } from "@/ui/SafeArea";
import { SectionTitle } from "@/ui/TabHeader";
import { usePortfolio } from "@/wallet/balances/portfolio";
import { AccountCarousel } from "./accounts/AccountCarousel";
import { AfterFirstPaint } from "./AfterFirstPaint";
import { HomeBannerCarousel } from "./banners/HomeBannerCarousel";
import { ExclusiveDaverizuzSection } from "./draws/ExclusiveDaverizuzSection";
import { FridayDrawSection } from "./draws/FridayDrawSection";
import { HomeHeader } from "./HomeHeader";
import { ADCard } from "./promotions/ADCard";
import { PromotionCarousel } from "./promotions/PromotionCarousel";
import { StartLuckyDraw } from "./StartLuckyDraw";
import { statusCarouselKeys } from "./status/queries";
import { StatusCarouselBanner } from "./status/StatusCarouselBanner";
import { TaskToastProvider } from "./tasks/TaskToastProvider";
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
  const client = useQueryClient();
  const portfolio = usePortfolio();
  const stocks = useStockAccountSummary();
  const fridayDraws = useInvalidateFridayDraw();
  const refresh = () =>
    Promise.all([
      portfolio.refetch(),
      stocks.refetch(),
      // This refetches the display series too.
      fridayDraws.invalidateAll(),
      client.invalidateQueries({ queryKey: statusCarouselKeys.all }),
      client.invalidateQueries({ queryKey: onramperKeys.all }),
    ]);

  return (
    <TaskToastProvider>
      <SafeArea
        edges={["top", "left", "right"]}
        className="bg-neutral-100"
        backgroundUnderlay={<Gradient {...glow} className="h-96" />}
        header={<HomeHeader />}
        onRefresh={refresh}
      >
        <Sections />
      </SafeArea>
    </TaskToastProvider>
  );
}

/** Memoised, because the screen renders again for every balance. */
const Sections = memo(function Sections() {
  const { t } = useTranslation("home");
  return (
    <View className="gap-6 pt-2" style={{ paddingBottom: useBottomTabBarHeight() }}>
      <View className="gap-1">
        <HomeBannerCarousel />
        <AccountCarousel />
      </View>
      <StartLuckyDraw />
      <AfterFirstPaint>
        <StatusCarouselBanner />
        <PromotionCarousel />
        <ExclusiveDaverizuzSection />
        <FridayDrawSection />
        <View className="gap-3">
          <SectionTitle className="px-4">{t("earnMoreTitle")}</SectionTitle>
          <View className="px-4">
            <ADCard onPress={() => router.push("/earn")} />
          </View>
        </View>
      </AfterFirstPaint>
    </View>
  );
});
