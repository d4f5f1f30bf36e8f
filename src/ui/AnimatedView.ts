import Animated from "react-native-reanimated";
import { enableAnimatedClasses } from "@/device/animatedClasses";

enableAnimatedClasses();

/**
 * Reanimated's view with support for `className`. Always use it in place of `Animated.View`: in the
 * browser, a view that was rendered before this module loaded remounts and loses its state.
 */
export const AnimatedView = Animated.View;
