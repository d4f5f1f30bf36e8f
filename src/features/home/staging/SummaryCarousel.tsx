import { View } from "react-native";
import { useUserAccount } from "@/core/userAccount";
import { useGrowthVaultBalance } from "@/features/accounts/growth/queries";
import { GROWTH_ACCOUNTS } from "@/features/accounts/growthAccounts";
import { formatPoints, formatUsdValueOrPlaceholder } from "@/i18n/format";
import { ParallaxCarousel } from "@/ui/carousel/ParallaxCarousel";
import { ThemedText } from "@/ui/ThemedText";
import { usePortfolio } from "@/wallet/balances/portfolio";

/** The user's points, cash and growth account, one figure to a page. */
export function SummaryCarousel() {
  const points = useUserAccount().points?.totalPoint;
  const cash = usePortfolio().totalUsdcBalance;
  const growth = useGrowthVaultBalance(GROWTH_ACCOUNTS[0]).worthUsd;
  return (
    <ParallaxCarousel
      data={[
        { name: "Points", figure: points === undefined ? "--" : formatPoints(points) },
        { name: "Savings account", figure: formatUsdValueOrPlaceholder(cash) },
        { name: "High interest account", figure: formatUsdValueOrPlaceholder(growth) },
      ]}
      renderItem={({ item }) => (
        <View className="mx-4 flex-1 items-center justify-center gap-1 rounded-2xl bg-primary-100 pb-2">
          <ThemedText type="Body/SM/Semi-bold" className="text-primary-700">
            {item.name}
          </ThemedText>
          <ThemedText type="Heading/LG/Semi-bold" className="text-neutral-900">
            {item.figure}
          </ThemedText>
        </View>
      )}
      height={184}
      loop={false}
      showPagination
      paginationClassName="absolute bottom-1 self-center"
      className="overflow-hidden"
    />
  );
}
