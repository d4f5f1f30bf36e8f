import { useAtomValue } from "jotai";
import { View } from "react-native";
import { tempStateAtom } from "@/core/preferences";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { Gradient, PLAY_GRADIENT } from "@/ui/Gradient";
import { IcGift } from "@/ui/icons/icGift";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { SafeArea } from "@/ui/SafeArea";
import { SwipeCard } from "@/ui/SwipeCard";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { useRouteParams } from "@/ui/useRouteParams";
import { Rays } from "../illustrations/scenes";
import { Hero, PrizePool } from "../widgets/Hero";
import { FailedScreen } from "../widgets/screenStates";
import { useReveal } from "./useReveal";

export function LuckyDrawRevealScreen() {
  const { t } = useTranslation("luckyDrawReveal");
  const { shareCode = "" } = useRouteParams<{ shareCode?: string }>();
  const { card, pool, read, triggerCardFlip } = useReveal(shareCode);
  const { isDeveloperMode } = useAtomValue(tempStateAtom);
  if (read.data === undefined && read.isError) {
    return <FailedScreen onRetry={() => read.refetch()} />;
  }

  return (
    <SafeArea header={<NavigationHeader />} backgroundUnderlay={<Backdrop />}>
      <View className="grow items-center justify-center gap-6 pb-10">
        <SwipeCard
          ref={card}
          label={t("swipeToReveal")}
          waitingTitle={t("waitAMoment")}
          waitingText={t("revealingYourPrize")}
          notchYRatio={0.7}
          disabled={read.data === undefined}
          onSwipe={triggerCardFlip}
        >
          <Hero
            illustration={
              <View className="size-14 items-center justify-center rounded-2xl bg-neutral-100">
                <IcGift className="size-7 text-play-to" />
              </View>
            }
            title={t("revealTitle")}
          >
            <PrizePool label={t("totalPrizePool")} prize={pool} />
          </Hero>
        </SwipeCard>
        <ThemedText aria-hidden maxFontSizeMultiplier={1} style={lettering} className="text-white">
          Lucky Draw
        </ThemedText>
        {isDeveloperMode && (
          <Button variant="secondary" size="sm" onPress={() => card.current?.flip()}>
            <Text>{t("flip")}</Text>
          </Button>
        )}
      </View>
    </SafeArea>
  );
}

const lettering = { fontFamily: "OleoScriptSwashCaps_400Regular", fontSize: 44, lineHeight: 60 };

const Backdrop = () => (
  <Gradient colors={PLAY_GRADIENT} start={{ x: 0, y: 0 }} end={{ x: 1, y: 1 }} className="flex-1">
    <Rays />
  </Gradient>
);
