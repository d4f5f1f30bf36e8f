import { cssInterop } from "nativewind";
import Animated from "react-native-reanimated";

/** In the browser, Reanimated's `Animated.View` ignores `className` until NativeWind wraps it. */
export function enableAnimatedClasses() {
  cssInterop(Animated.View, { className: "style" });
}
