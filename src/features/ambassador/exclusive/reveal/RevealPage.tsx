import { View } from "react-native";
import { RevealFrame, RevealNotice } from "@/features/fridaydraw/reveal/RevealFrame";
import { GiftBox } from "@/features/luckydraw/illustrations/gifts";
import { Caption, Hero } from "@/features/luckydraw/widgets/Hero";
import { useTranslation } from "@/i18n/i18n";
import { ErrorState } from "@/ui/ErrorState";
import { SwipeCard } from "@/ui/SwipeCard";
import { ThemedText } from "@/ui/ThemedText";
import { useRouteParams } from "@/ui/useRouteParams";
import { useExclusivePrizePool } from "../useExclusivePrizePool";
import { useReveal } from "./useReveal";

const resetSpring = { damping: 40, stiffness: 240 };

/** A long pool wraps at its slashes, never between an amount and its symbol. */
const keepAmountsWhole = (text: string) => text.replace(/(\d) (?!\/)/g, "$1\u00a0");

export const ExclusiveDrawRevealScreen = () => <ExclusiveDaverizuzRevealPage />;

export function ExclusiveDaverizuzRevealPage() {
  const { t } = useTranslation("ambassador.exclusiveDraw.reveal");
  const { campaignId = "" } = useRouteParams<{ campaignId?: string }>();
  const { read, state, card, reveal } = useReveal(campaignId);
  const { tokenPoolText } = useExclusivePrizePool(state?.campaign?.prizeTiers);
  if (!read.data && read.isError) {
    return (
      <RevealNotice>
        <ErrorState onRetry={read.refetch} className="px-0 py-0" />
      </RevealNotice>
    );
  }
  return (
    <RevealFrame name="Exclusive Lucky Draw">
      <SwipeCard
        ref={card}
        label={t("swipeToReveal")}
        waitingTitle={t("loadingTitle")}
        waitingText={t("loadingSubtitle")}
        resetSpring={resetSpring}
        disabled={!state}
        onSwipe={reveal}
      >
        {/* The notches at half height divide the greeting from the pool. */}
        <View className="h-40 justify-center">
          <Hero illustration={<GiftBox size={64} />} title={t("title")} />
        </View>
        {tokenPoolText !== "" && (
          <View className="grow items-center justify-center">
            <Caption>{t("totalPrizePool")}</Caption>
            <ThemedText
              type="Heading/LG/Semi-bold"
              numberOfLines={2}
              adjustsFontSizeToFit
              style={{ fontSize: 32, lineHeight: 40 }}
              className="text-center text-neutral-900"
            >
              {keepAmountsWhole(tokenPoolText)}
            </ThemedText>
          </View>
        )}
      </SwipeCard>
    </RevealFrame>
  );
}
