import { router } from "expo-router";
import { View } from "react-native";
import { formatUsdValueOrPlaceholder } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { Badge } from "@/ui/Badge";
import { Button } from "@/ui/Button";
import { ChevronRight } from "@/ui/icons/chevronRight";
import { Image } from "@/ui/Image";
import { Pressable } from "@/ui/Pressable";
import { Separator } from "@/ui/Separator";
import { ThemedText } from "@/ui/ThemedText";
import { getStockDisplayName } from "@/wallet/tokens/stocks";
import type { StockListItem } from "./useStockAccountSummary";

export function StockCard({ stock }: { stock: StockListItem }) {
  const { t } = useTranslation();
  const { symbol, chainId, ticker, formattedBalance, hasBalance } = stock;
  const name = t(getStockDisplayName(stock), stock.name);
  // A balance that couldn't be read is not an empty one.
  const offersBuy = formattedBalance !== undefined && !hasBalance;
  return (
    <View>
      <Pressable
        role="button"
        onPress={() =>
          router.push({ pathname: "/account/stock-detail", params: { symbol, chainId } })
        }
        className="gap-3 rounded-2xl bg-neutral-100 p-4 active:opacity-80"
      >
        <View className="flex-row items-center gap-3">
          <Image source={stock.icon} className="size-10 rounded-full" />
          <View className="flex-1">
            <ThemedText type="Body/MD/Semi-bold" numberOfLines={1} className="text-neutral-900">
              {name}
            </ThemedText>
            <ThemedText type="Body/XSM/Regular" className="text-neutral-700">
              {ticker}
            </ThemedText>
          </View>
          <View className="flex-row items-center gap-1">
            <Badge className="bg-neutral-200 py-0.5">
              <ThemedText
                type="Body/XSM/Regular"
                maxFontSizeMultiplier={1.3}
                className="text-neutral-700"
              >
                {t("accountDetail.price")}
              </ThemedText>
            </Badge>
            <ThemedText
              type="Body/SM/Semi-bold"
              maxFontSizeMultiplier={1.3}
              className="text-neutral-900"
            >
              {formatUsdValueOrPlaceholder(stock.priceUsd)}
            </ThemedText>
            <ChevronRight className="size-4 text-neutral-600" />
          </View>
        </View>
        <Separator className="bg-neutral-200" />
        <View className="min-h-9 flex-row flex-wrap items-center gap-x-3">
          <ThemedText type="Body/SM/Regular" className="grow text-neutral-700">
            {t("accountDetail.balance")}
          </ThemedText>
          <View className="ml-auto items-end gap-0.5">
            <ThemedText type="Body/SM/Semi-bold" className="text-neutral-900">
              {`${formattedBalance ?? "--"} ${ticker}`}
            </ThemedText>
            <ThemedText type="Body/XSM/Regular" className="text-neutral-700">
              {hasBalance ? `≈ ${formatUsdValueOrPlaceholder(stock.balanceUsd)}` : "--"}
            </ThemedText>
          </View>
          {offersBuy && <View className="w-16" />}
        </View>
      </Pressable>
      {/* Laid over the card: a screen reader can't reach a button inside another. */}
      {offersBuy && (
        <Button
          size="xsm"
          aria-label={`${t("accountDetail.buy")} ${name}`}
          onPress={() =>
            router.push({ pathname: "/account/swap/buy", params: { token: symbol, chainId } })
          }
          className="absolute bottom-[18px] right-4 w-16 rounded-full bg-neutral-900 px-0"
        >
          <ThemedText type="Body/XSM/Semi-bold">{t("accountDetail.buy")}</ThemedText>
        </Button>
      )}
    </View>
  );
}
