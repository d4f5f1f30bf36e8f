import { router, useFocusEffect, useNavigation } from "expo-router";
import { useAtomValue } from "jotai";
import { useCallback } from "react";
import { View } from "react-native";
import { FadeIn, FadeOut, useReducedMotion } from "react-native-reanimated";
import { authStateAtom } from "@/core/session/session";
import { useTranslation } from "@/i18n/i18n";
import { AnimatedView } from "@/ui/AnimatedView";
import { LiveRegion } from "@/ui/LiveRegion";
import { useRouteParams } from "@/ui/useRouteParams";
import { useClosesWhenAbandoned } from "@/ui/waitingPage";
import { Message } from "../Message";
import { useHeldScreen } from "../useHeldScreen";

const defaultColor = "#6366f1";

/**
 * A blocking screen for a running operation. The caller closes it, and route parameters set its
 * texts.
 */
export function LoadingModal() {
  const { t } = useTranslation();
  const {
    preset,
    title = "Processing...",
    subtitle = "Please wait a moment",
    indicatorColor = defaultColor,
    allowBack,
  } = useRouteParams();
  useHeldScreen(allowBack !== "true");
  useClosesWhenAbandoned();
  // With no screen underneath, as after a page reload, there is no caller that would close it. The end
  // of the session takes the caller away too, and the sign-in opens only once nothing covers the app.
  const navigation = useNavigation();
  const hasSessionEnded = useAtomValue(authStateAtom) === "unauthenticated";
  useFocusEffect(
    useCallback(() => {
      if (!navigation.canGoBack()) router.replace("/home");
      else if (hasSessionEnded) router.back();
    }, [navigation, hasSessionEnded]),
  );

  const presets: Record<string, [title: string, subtitle: string]> = {
    "top-up": [t("spend.card.topUp.loadingTitle"), t("spend.card.topUp.loadingSubtitle")],
    transfer: ["Processing transfer...", "Your funds are on the way"],
    withdraw: [t("spend.card.withdraw.loadingTitle"), t("spend.card.withdraw.loadingSubtitle")],
    deposit: ["Processing deposit...", "Adding funds to your account"],
    processing: ["Processing...", "Please wait a moment"],
  };
  const [shownTitle, shownSubtitle] = (preset &&
    Object.hasOwn(presets, preset) &&
    presets[preset]) || [title, subtitle];

  return (
    <View className="flex-1 items-center justify-center bg-white px-8">
      <AnimatedView
        entering={FadeIn.duration(300)}
        exiting={FadeOut.duration(300)}
        className="items-center gap-8"
      >
        <Ring color={preset ? defaultColor : indicatorColor} />
        <LiveRegion says={`${shownTitle} ${shownSubtitle}`}>
          <Message type="Heading/SM/Semi-bold" title={shownTitle} text={shownSubtitle} />
        </LiveRegion>
      </AnimatedView>
    </View>
  );
}

const turn = {
  from: { transform: [{ rotate: "0deg" }] },
  to: { transform: [{ rotate: "360deg" }] },
};
const fade = { from: { opacity: 1 }, "50%": { opacity: 0.4 }, to: { opacity: 1 } };

/** `color` must be "#rrggbb", because two alpha digits are appended. */
function Ring({ color }: { color: string }) {
  const { t } = useTranslation();
  const reduced = useReducedMotion();
  return (
    <View
      role="progressbar"
      aria-label={t("controls.loading")}
      className="size-20 items-center justify-center"
    >
      <View className="size-12 rounded-full" style={{ backgroundColor: `${color}10` }} />
      <AnimatedView
        className="absolute inset-0 rounded-full border-4"
        style={{
          borderColor: color,
          borderTopColor: "transparent",
          borderRightColor: `${color}80`,
          animationName: reduced ? fade : turn,
          animationDuration: 1000,
          animationTimingFunction: "linear",
          animationIterationCount: "infinite",
        }}
      />
    </View>
  );
}
