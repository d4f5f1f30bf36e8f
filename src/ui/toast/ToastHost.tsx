import { useEffect, useState } from "react";
import { AccessibilityInfo, View } from "react-native";
import { FadeInDown, FadeInUp, FadeOutDown, FadeOutUp } from "react-native-reanimated";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { KeyboardBar } from "@/device/keyboard";
import { AnimatedView } from "../AnimatedView";
import { addToastHost, type Toast } from "./toast";
import { toastConfig } from "./toastConfig";

const visibleFor = 3000;

/** Shows one toast at a time over everything. The app has one host; a screen that covers it brings another. */
export function ToastHost() {
  const [current, setCurrent] = useState<{ toast: Toast } | null>(null);

  useEffect(
    () =>
      addToastHost({
        show: (toast) => setCurrent({ toast }),
        hide: () => setCurrent(null),
      }),
    [],
  );

  useEffect(() => {
    if (!current) return;
    const { text1, text2 } = current.toast;
    AccessibilityInfo.announceForAccessibility(text2 ? `${text1}. ${text2}` : text1);
    const timer = setTimeout(() => setCurrent(null), visibleFor);
    return () => clearTimeout(timer);
  }, [current]);

  return current && <Placed toast={current.toast} />;
}

function Placed({ toast }: { toast: Toast }) {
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
      <View className="absolute inset-x-0" style={{ top: insets.top + 8 }} pointerEvents="box-none">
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
