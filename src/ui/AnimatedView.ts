import Animated from "react-native-reanimated";
import { enableAnimatedClasses } from "@/device/animatedClasses";

enableAnimatedClasses();

/** An animated view that takes classes, which in the browser it wouldn't do by itself. */
export const AnimatedView = Animated.View;
