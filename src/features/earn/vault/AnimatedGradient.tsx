import type { ReactNode } from "react";
import { StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";
import { useReducedMotion } from "react-native-reanimated";
import { AnimatedView } from "@/ui/AnimatedView";
import { Gradient } from "@/ui/Gradient";
import { useRest } from "@/ui/useRest";

const squeeze = {
  from: { transform: [{ scaleX: 1 }], animationTimingFunction: "ease-in" },
  "50%": { transform: [{ scaleX: 0.01 }], animationTimingFunction: "ease-out" },
  to: { transform: [{ scaleX: 1 }] },
} as const;

interface AnimatedGradientProps {
  colors: readonly [string, string, ...string[]];
  style?: StyleProp<ViewStyle>;
  contentStyle?: StyleProp<ViewStyle>;
  /** In milliseconds, like `delay`. */
  duration?: number | undefined;
  delay?: number | undefined;
  loop?: boolean | undefined;
  children: ReactNode;
}

/**
 * A pill whose band of colours narrows to the middle and widens again. The gradient is scaled over
 * its two end colours, because a transform animates without JavaScript and its end points don't.
 */
export function AnimatedGradient({
  colors,
  style,
  contentStyle,
  duration = 2000,
  delay = 0,
  loop = true,
  children,
}: AnimatedGradientProps) {
  const reducedMotion = useReducedMotion();
  const rest = useRest();
  return (
    <View className="self-start overflow-hidden rounded-full" style={style}>
      <View className="absolute inset-0 flex-row">
        <View className="flex-1" style={{ backgroundColor: colors[0] }} />
        <View className="flex-1" style={{ backgroundColor: colors.at(-1) }} />
      </View>
      <AnimatedView
        // Changing the key restarts the animation with the new timing.
        key={`${duration} ${delay} ${loop}`}
        style={[
          StyleSheet.absoluteFill,
          !reducedMotion && {
            animationName: squeeze,
            animationDuration: duration,
            animationDelay: delay,
            animationIterationCount: loop ? "infinite" : 1,
            ...rest,
          },
        ]}
      >
        <Gradient colors={colors} className="flex-1" />
      </AnimatedView>
      <View className="items-center justify-center" style={contentStyle}>
        {children}
      </View>
    </View>
  );
}
