import { View } from "react-native";
import { FadeInDown, FadeInUp, FadeOutDown, FadeOutUp } from "react-native-reanimated";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { KeyboardBar } from "@/device/keyboard";
import { AnimatedView } from "../AnimatedView";
import { type Toast } from "./toast";
import { toastConfig } from "./toastConfig";

/** Toasts appear below the `NavigationHeader`, so that they never cover a screen's way out. */
const HEADER_HEIGHT = 56;

/** Positions a toast over the screen and animates it in and out. */
export function PlacedToast({ toast }: { toast: Toast }) {
  const insets = useSafeAreaInsets();
  const atTop = toast.position === "top";
  const card = (
    <AnimatedView
      role="alert"
      entering={(atTop ? FadeInUp : FadeInDown).duration(250)}
      exiting={(atTop ? FadeOutUp : FadeOutDown).duration(150)}
      className="items-center px-4"
      pointerEvents="box-none"
    >
      {toastConfig[toast.type](toast)}
    </AnimatedView>
  );
  if (atTop) {
    return (
      <View
        className="absolute inset-x-0"
        style={{ top: insets.top + HEADER_HEIGHT + 4 }}
        pointerEvents="box-none"
      >
        {card}
      </View>
    );
  }
  return (
    <KeyboardBar
      inset={insets.bottom}
      style={{ position: "absolute", left: 0, right: 0, bottom: insets.bottom + 20 }}
      pointerEvents="box-none"
    >
      {card}
    </KeyboardBar>
  );
}
