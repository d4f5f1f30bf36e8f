import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { getTokenIcon } from "@/i18n/tokens";
import { Avatar } from "@/ui/Avatar";
import { StackedVerticalCarousel } from "@/ui/carousel/StackedVerticalCarousel";
import { Image } from "@/ui/Image";
import { ThemedText } from "@/ui/ThemedText";
import { describePrize } from "../prize";
import { usePrizeToken } from "../useTokenDisplay";
import type { WinnerItem } from "../winners";
import { WonAmount } from "./WinnerItemRow";

interface WinnersCarouselProps {
  data: WinnerItem[];
  isLoading?: boolean | undefined;
  emptyMessage?: string | undefined;
  loadingMessage?: string | undefined;
  autoPlayInterval?: number | undefined;
  pauseOnInteraction?: boolean | undefined;
  /** False for participants, who have won nothing yet. */
  showAmounts?: boolean | undefined;
}

/** A ticker of people: a stack of cards that moves on by itself. */
export function WinnersCarousel({
  data,
  isLoading = false,
  emptyMessage = "No recent claims",
  loadingMessage = "Loading recent claims...",
  autoPlayInterval = 2000,
  pauseOnInteraction = true,
  showAmounts = true,
}: WinnersCarouselProps) {
  if (isLoading || data.length === 0) {
    return (
      <View className="h-[188px] w-full items-center justify-center rounded-2xl bg-neutral-100">
        <ThemedText type="Body/SM/Regular" className="text-neutral-700">
          {isLoading ? loadingMessage : emptyMessage}
        </ThemedText>
      </View>
    );
  }
  return (
    <View className="h-[188px] w-full justify-center overflow-hidden rounded-2xl bg-neutral-100 px-3">
      <StackedVerticalCarousel
        data={data}
        height={72}
        autoPlay={data.length > 1}
        autoPlayInterval={autoPlayInterval}
        pauseOnInteraction={pauseOnInteraction}
        renderCard={(item) => <WinnerCard item={item} showAmounts={showAmounts} />}
      />
    </View>
  );
}

const shadow = { boxShadow: "0 2px 8px rgba(0, 0, 0, 0.06)" };

export function WinnerCard({
  item,
  showAmounts = true,
}: {
  item: WinnerItem;
  showAmounts?: boolean;
}) {
  const { t } = useTranslation();
  const { token } = usePrizeToken(showAmounts ? item : null);
  if (showAmounts && !token) return null;
  const badge = token && getTokenIcon(token.symbol);
  return (
    <View className="h-[72px] flex-row items-center gap-2 rounded-2xl bg-white px-3" style={shadow}>
      <View className="size-14 items-center justify-center">
        <Avatar
          size="lg"
          src={item.avatarUrl}
          fallback={item.username}
          fallbackBgClassName="bg-neutral-600"
        />
        {!!badge && (
          <View className="absolute -right-1 bottom-0 rounded-full bg-neutral-100 p-0.5">
            <Image source={badge} className="size-6" />
          </View>
        )}
      </View>
      <View className="flex-1 pl-1">
        <ThemedText type="Body/SM/Semi-bold" numberOfLines={1} className="text-neutral-900">
          {item.username}
        </ThemedText>
        <ThemedText type="Body/XSM/Regular" numberOfLines={2} className="text-neutral-600">
          {item.timeAgo ?? t("luckyDrawScheduled.winners.notClaimedYet")}
        </ThemedText>
      </View>
      {token && <WonAmount prize={describePrize(token, item.rawAmount)} />}
    </View>
  );
}
