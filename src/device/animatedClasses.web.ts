import { cssInterop } from "nativewind";
import Animated from "react-native-reanimated";

/** In the browser, Reanimated's views ignore `className` until NativeWind wraps them. */
export function enableAnimatedClasses() {
  cssInterop(Animated.View, { className: "style" });
  cssInterop(Animated.ScrollView, { className: "style" });
}
