import { useEffect, useState } from "react";
import { View } from "react-native";
import { useRecentClaims } from "@/features/luckydraw/recentClaims";
import { useTokenDisplay } from "@/features/luckydraw/useTokenDisplay";
import { formatTimeAgo } from "@/i18n/dates";
import { useTranslation } from "@/i18n/i18n";
import { AnimatedView } from "@/ui/AnimatedView";
import { Avatar } from "@/ui/Avatar";
import { StackedVerticalCarousel } from "@/ui/carousel/StackedVerticalCarousel";
import { Image } from "@/ui/Image";
import { BoxShadow } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

interface ClaimItem {
  username: string;
  timeAgo: string;
  tokenAddress: string;
  chainType: string;
  rawAmount: string;
}

/** The stack waits for the screen to slide in, so that the two animations don't compete. */
const startDelay = 300;

/** The latest prizes in anybody's lucky draws. */
export function RecentClaimsStack() {
  const { t } = useTranslation("controls");
  const { data, isError } = useRecentClaims();
  const [isReady, setReady] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setReady(true), startDelay);
    return () => clearTimeout(timer);
  }, []);

  const items = (data ?? []).map((claim): ClaimItem => ({
    username: claim.username,
    timeAgo: formatTimeAgo(claim.claimedAt),
    tokenAddress: claim.tokenAddress ?? "",
    chainType: claim.chainType,
    rawAmount: claim.amount,
  }));

  function explainAbsence() {
    if (data === undefined && isError) return t("loadFailedTitle");
    return data?.length === 0 ? "No recent claims" : "Loading recent claims...";
  }

  if (!isReady || items.length === 0) {
    return (
      <View className="h-[210px] py-4">
        <View className="flex-1 items-center justify-center rounded-2xl bg-neutral-100">
          <ThemedText type="Body/SM/Regular" className="text-neutral-700">
            {explainAbsence()}
          </ThemedText>
        </View>
      </View>
    );
  }
  return (
    <View className="-mx-4 h-[210px] overflow-hidden px-4">
      <StackedVerticalCarousel
        data={items}
        renderCard={renderCard}
        height={72}
        stackSize={4}
        stackOffset={36}
        scaleStep={0.08}
        opacityStep={0.01}
        advanceThresholdRatio={0.45}
        pushScale={0.01}
        autoPlay={items.length > 1}
        autoPlayInterval={2000}
        pauseOnInteraction
      />
    </View>
  );
}

/** The cards behind the first are half covered, so their content is faint until they come forward. */
const renderCard = (item: ClaimItem, place: number) => (
  <View style={BoxShadow.sm} className="flex-1 rounded-2xl border border-neutral-200 bg-white">
    <AnimatedView
      className="flex-1"
      style={{
        opacity: place === 0 ? 1 : 0.3,
        transitionProperty: "opacity",
        transitionDuration: 150,
      }}
    >
      <ClaimCard item={item} />
    </AnimatedView>
  </View>
);

const scale = { maxFontSizeMultiplier: 1.2 };

function ClaimCard({ item }: { item: ClaimItem }) {
  const prize = useTokenDisplay(item.tokenAddress, item.rawAmount, item);
  if (!prize.tokenSymbol) return null;
  return (
    <View className="flex-1 flex-row items-center gap-3 px-3">
      <View>
        <Avatar size="lg" fallback={item.username} />
        <Image source={prize.tokenIcon} className="absolute -bottom-0.5 -right-1 size-5" />
      </View>
      <View className="flex-1 gap-0.5">
        <ThemedText
          {...scale}
          type="Body/SM/Semi-bold"
          numberOfLines={1}
          className="text-neutral-900"
        >
          {item.username}
        </ThemedText>
        <ThemedText
          {...scale}
          type="Body/XSM/Regular"
          numberOfLines={2}
          className="text-neutral-600"
        >
          {item.timeAgo}
        </ThemedText>
      </View>
      <View className="items-end gap-0.5">
        <ThemedText {...scale} type="Heading/XSM/Semi-bold" className="text-neutral-900">
          <ThemedText type="Heading/XSM/Semi-bold" className="text-success-700">
            +
          </ThemedText>
          {prize.isStablecoin ? prize.formattedUsdValue : prize.amountWithSymbol}
        </ThemedText>
        {!prize.isStablecoin && (
          <ThemedText {...scale} type="Body/XSM/Regular" className="text-neutral-600">
            ≈ {prize.formattedUsdValue}
          </ThemedText>
        )}
      </View>
    </View>
  );
}
