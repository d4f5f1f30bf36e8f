import { View } from "react-native";
import { useReducedMotion } from "react-native-reanimated";
import { Circle, G, Path, Svg } from "react-native-svg";
import { AnimatedView } from "@/ui/AnimatedView";
import { Image } from "@/ui/Image";
import { useRest } from "@/ui/useRest";

const line = { fill: "none", strokeLinecap: "round", strokeLinejoin: "round" } as const;

const turning = {
  animationName: {
    from: { transform: [{ rotate: "0deg" }] },
    to: { transform: [{ rotate: "360deg" }] },
  },
  animationDuration: 2000,
  animationTimingFunction: "linear",
  animationIterationCount: "infinite",
} as const;

/** Two arrows that circle around the traded token. */
export function SwappingIllustration({ icon }: { icon: number | undefined }) {
  const still = useReducedMotion();
  const rest = useRest();
  return (
    <View aria-hidden className="size-32 items-center justify-center rounded-full bg-primary-100">
      <AnimatedView className="absolute inset-0" style={!still && [turning, rest]}>
        <Svg width="100%" height="100%" viewBox="0 0 128 128">
          <G stroke="#4C48FF" strokeWidth={4} {...line}>
            <Path d="M20.8 48.3a46 46 0 0 1 86.4 0M97.5 44l9.7 4.3 4.7-9.5" />
            <Path d="M107.2 79.7a46 46 0 0 1-86.4 0M30.5 84l-9.7-4.3-4.7 9.5" />
          </G>
        </Svg>
      </AnimatedView>
      {icon !== undefined && <Image source={icon} className="size-14 rounded-full" />}
    </View>
  );
}

/** Two coins that haven't changed places, with a cross, or with a clock while they still may. */
export function StalledSwapIllustration({ isPending }: { isPending: boolean }) {
  return (
    <Svg width={144} height={128} viewBox="0 0 144 128" aria-hidden>
      <Circle cx={72} cy={64} r={64} fill={isPending ? "#FFF4D6" : "#FDECEC"} />
      <Circle cx={50} cy={46} r={23} fill="#4C48FF" />
      <Path
        d="M56 39.5c-1-2-3.2-3-6-3-3.5 0-6 1.8-6 4.6 0 6.4 12.5 3 12.5 9.6 0 3-2.7 4.8-6.5 4.8-3 0-5.5-1.2-6.5-3.500M50 32v28"
        stroke="#fff"
        strokeWidth={3}
        {...line}
      />
      <Circle cx={94} cy={82} r={23} fill="#343A40" />
      <Path d="m82 88 8-8 6 5 10-10M99 75h7v7" stroke="#fff" strokeWidth={3} {...line} />
      <G stroke="#ADB5BD" strokeWidth={3} {...line}>
        <Path d="M82 30c12 1 20 8 22 19M98 45l6 5 5-6" />
        <Path d="M62 98c-12-1-20-8-22-19M46 83l-6-5-5 6" />
      </G>
      <Circle
        cx={72}
        cy={64}
        r={16}
        fill={isPending ? "#FFBE0B" : "#EF4444"}
        stroke="#fff"
        strokeWidth={3}
      />
      <Path
        d={isPending ? "M72 56v8l5 4" : "m66.5 58.5 11 11m0-11-11 11"}
        stroke={isPending ? "#212529" : "#fff"}
        strokeWidth={3}
        {...line}
      />
    </Svg>
  );
}
