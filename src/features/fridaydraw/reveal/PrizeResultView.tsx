import { useRouter } from "expo-router";
import { View } from "react-native";
import { useReducedMotion } from "react-native-reanimated";
import { Svg } from "react-native-svg";
import { Coin } from "@/features/luckydraw/illustrations/shapes";
import { useTranslation } from "@/i18n/i18n";
import { AnimatedView } from "@/ui/AnimatedView";
import { Confetti } from "@/ui/Confetti";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { SafeArea } from "@/ui/SafeArea";
import { SocialShareCompact } from "@/ui/SocialShareCompact";
import { ThemedText } from "@/ui/ThemedText";
import { PlayBackdrop } from "./RevealFrame";

interface PrizeResultViewProps {
  /** Replaces the Friday draw's heading. */
  title?: string;
  amount: string;
  /** The dollar value of a token prize. */
  worth?: string | null | undefined;
  /** Whether the amount is entries for another draw. */
  isEntries?: boolean;
  /** Without both, there is no share row. */
  shareLink?: string | undefined;
  shareMessage?: string | undefined;
}

/** The screen that celebrates a prize. Closing it leads home. */
export function PrizeResultView({
  title,
  amount,
  worth,
  isEntries = false,
  shareLink,
  shareMessage,
}: PrizeResultViewProps) {
  const { t } = useTranslation();
  const router = useRouter();
  return (
    <SafeArea
      header={<NavigationHeader onPress={() => router.dismissTo("/home")} />}
      backgroundUnderlay={
        <>
          <PlayBackdrop />
          <FallingCoins />
        </>
      }
    >
      <View className="grow items-center justify-center px-4 pb-14">
        <View className="w-full max-w-[343px] items-center gap-8 overflow-hidden rounded-3xl bg-neutral-900 px-4 py-8">
          <View className="absolute inset-0 z-0">
            <Confetti />
          </View>
          <View className="items-center gap-1">
            <ThemedText role="heading" type="Heading/MD/Semi-bold" className="text-play-gold">
              {title ?? t("fridayDraw.prizeResult.youWon")}
            </ThemedText>
            <ThemedText
              type={amount.length > 10 ? "Heading/LG/Semi-bold" : "Display/MD/Semi-bold"}
              maxFontSizeMultiplier={1.2}
              className="text-center text-white"
            >
              {amount}
            </ThemedText>
            {!!worth && <ThemedText className="text-neutral-400">≈ {worth}</ThemedText>}
            {isEntries && (
              <ThemedText className="text-center text-neutral-400">
                {t("fridayDraw.prizeResult.entriesWait")}
              </ThemedText>
            )}
          </View>
          {shareLink !== undefined && shareMessage !== undefined && (
            <SocialShareCompact theme="dark" customUrl={shareLink} customMessage={shareMessage} />
          )}
        </View>
      </View>
    </SafeArea>
  );
}

const fall = (row: number) =>
  ({
    animationName: {
      from: { opacity: 0, transform: [{ translateY: -160 }] },
      to: { opacity: 1, transform: [{ translateY: 0 }] },
    },
    animationDuration: 600,
    animationDelay: 250 * row,
    animationTimingFunction: "ease-in",
    animationFillMode: "both",
  }) as const;

const heap = [
  [10, 52, 96, 138, 180, 224, 266, 308, 350, 392],
  [30, 74, 118, 202, 286, 330, 372],
  [56, 98, 308, 352],
];

/** Coins that fall into a heap along the bottom of the screen, row by row. */
function FallingCoins() {
  const isStill = useReducedMotion();
  return (
    <View aria-hidden pointerEvents="none" className="absolute inset-0 overflow-hidden">
      {heap.map((coins, row) => (
        <AnimatedView
          key={row}
          className="absolute bottom-0 left-[-20%] aspect-[4/1] w-[140%]"
          style={!isStill && fall(row)}
        >
          <Svg width="100%" height="100%" viewBox="0 0 400 100">
            {coins.map((x) => (
              <Coin
                key={x}
                x={x}
                y={94 - 22 * row + (x % 7)}
                r={21 - 2 * row}
                tilt={(x % 60) - 30}
              />
            ))}
          </Svg>
        </AnimatedView>
      ))}
    </View>
  );
}
