import { cssInterop } from "nativewind";
import Animated from "react-native-reanimated";

cssInterop(Animated.View, { className: "style" });

/** An animated view that takes classes, which in the browser it wouldn't do by itself. */
export const AnimatedView = Animated.View;
