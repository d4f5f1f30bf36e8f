import { View } from "react-native";
import { cn } from "@/core/classNames";
import { formatTimeAgo } from "@/i18n/dates";
import { useTranslation } from "@/i18n/i18n";
import { AnimatedView } from "@/ui/AnimatedView";
import { Card } from "@/ui/icons/card";
import { Dollar } from "@/ui/icons/dollar";
import { IcGiftBox } from "@/ui/icons/icGiftBox";
import { Party } from "@/ui/icons/party";
import { Image } from "@/ui/Image";
import { BoxShadow } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useStatusCarousel, type StatusCarouselItem } from "./queries";
import { tokenBadgeOf } from "./tokenBadge";
import { useBalancesInStep } from "./useBalancesInStep";
import { useRotation } from "./useRotation";

const serviceStyles = new Map([
  ["VEVOZAVO", { ground: "bg-red-500", Icon: Card }],
  ["SWAP", { ground: "bg-orange-500", Icon: Dollar }],
  ["FRIDAY_DRAW", { ground: "bg-violet-500", Icon: Party }],
]);
const otherService = { ground: "bg-blue-500", Icon: IcGiftBox };

const line = { numberOfLines: 1, maxFontSizeMultiplier: 1.3 };

/** Rotates through the user's recent activity. */
export function StatusCarouselBanner({ className }: { className?: string }) {
  const { data } = useStatusCarousel();
  useBalancesInStep(data);
  const items = (data?.items ?? []).filter(
    ({ activityType }) => activityType !== "SPEND_COMPLETED",
  );
  const { index, style } = useRotation(items.length);
  const item = items[index];
  if (!item) return null;
  return (
    <View className={cn("px-4", className)}>
      <AnimatedView style={style}>
        <StatusCard item={item} />
      </AnimatedView>
    </View>
  );
}

function StatusCard({ item }: { item: StatusCarouselItem }) {
  // The relative time must follow a change of language.
  useTranslation();
  const { ground, Icon } = serviceStyles.get(item.service) ?? otherService;
  const amount = String(item.amountDisplay ?? "");
  const isGain = amount.startsWith("+");
  const badge = tokenBadgeOf(amount);
  const aside = item.fiatDisplay || (item.occurredAt ? formatTimeAgo(item.occurredAt) : "");
  return (
    <View
      accessible
      style={BoxShadow.sm}
      className="h-[76px] flex-row items-center gap-3 rounded-2xl bg-white pl-3 pr-4"
    >
      <View className="h-[60px] w-[50px] justify-center">
        <View className={cn("size-12 items-center justify-center rounded-full", ground)}>
          <Icon className="size-[22px] text-white" />
        </View>
        {badge !== null && (
          <View className="absolute -right-1.5 bottom-0 rounded-full bg-white p-0.5">
            <Image source={badge} className="size-5 rounded-full" />
          </View>
        )}
      </View>
      <View className="flex-1 gap-1">
        <View className="flex-row gap-2">
          <ThemedText {...line} type="Body/SM/Semi-bold" className="flex-1 text-neutral-900">
            {item.headline}
          </ThemedText>
          {!!amount && (
            <ThemedText {...line} type="Body/SM/Semi-bold" className="shrink-0 text-neutral-900">
              {isGain && (
                <ThemedText type="Body/SM/Semi-bold" className="text-success-700">
                  +
                </ThemedText>
              )}
              {isGain ? amount.slice(1) : amount}
            </ThemedText>
          )}
        </View>
        <View className="flex-row gap-2">
          <ThemedText {...line} type="Body/XSM/Regular" className="flex-1 text-neutral-600">
            {item.subline}
          </ThemedText>
          {!!aside && (
            <ThemedText {...line} type="Body/XSM/Regular" className="text-neutral-600">
              {aside}
            </ThemedText>
          )}
        </View>
      </View>
    </View>
  );
}
