import { View } from "react-native";
import { useReducedMotion } from "react-native-reanimated";
import { Path, Svg } from "react-native-svg";
import { AnimatedView } from "./AnimatedView";

const pop = {
  from: { transform: [{ scale: 0 }] },
  "70%": { transform: [{ scale: 1.12 }] },
  to: { transform: [{ scale: 1 }] },
};
const ripple = {
  from: { opacity: 0.5, transform: [{ scale: 0.6 }] },
  to: { opacity: 0, transform: [{ scale: 1.6 }] },
};

const motion = { animationDuration: 450, animationTimingFunction: "ease-out" } as const;

/** A tick that pops up, with one ripple around it. */
export function SuccessTick() {
  const still = useReducedMotion();
  return (
    <View aria-hidden className="size-24 items-center justify-center">
      {!still && (
        <AnimatedView
          className="absolute inset-0 rounded-full bg-success-500"
          style={{
            ...motion,
            animationName: ripple,
            animationDelay: 200,
            animationFillMode: "both",
          }}
        />
      )}
      <AnimatedView
        className="size-24 items-center justify-center rounded-full bg-success-500"
        style={!still && { ...motion, animationName: pop }}
      >
        <Svg width={48} height={48} viewBox="0 0 40 40" fill="none">
          <Path
            d="M10 21l7 7 14-15"
            stroke="#fff"
            strokeWidth={5}
            strokeLinecap="round"
            strokeLinejoin="round"
          />
        </Svg>
      </AnimatedView>
    </View>
  );
}
