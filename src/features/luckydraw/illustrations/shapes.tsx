import { type ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { useReducedMotion, type CSSAnimationProperties } from "react-native-reanimated";
import { Circle, Ellipse, G, Path, Rect, Svg } from "react-native-svg";
import { AnimatedView } from "@/ui/AnimatedView";
import { AMBER, DEEP_PURPLE, PINK, PURPLE, YELLOW, type Spot } from "@/ui/festiveArt";
import { useRest } from "@/ui/useRest";

/* The parts of the lucky-draw drawings, on a grid of 120 by 120. */

export interface ArtProps {
  size?: number | undefined;
}

export function Canvas({ size = 120, children }: ArtProps & { children: ReactNode }) {
  return (
    <View aria-hidden style={{ width: size, height: size }}>
      {children}
    </View>
  );
}

/** One sheet of a drawing. Its motion repeats, unless the user has asked for reduced motion. */
export function Layer({
  motion,
  children,
}: {
  motion?: CSSAnimationProperties;
  children: ReactNode;
}) {
  const isStill = useReducedMotion() || !motion;
  const rest = useRest();
  return (
    <AnimatedView
      style={[
        StyleSheet.absoluteFill,
        !isStill && {
          animationIterationCount: "infinite",
          animationTimingFunction: "ease-in-out",
          ...rest,
          ...motion,
        },
      ]}
    >
      <Svg width="100%" height="100%" viewBox="0 0 120 120">
        {children}
      </Svg>
    </AnimatedView>
  );
}

export const Halo = ({ fill = "#F6EEFF" }) => (
  <>
    <Circle cx={60} cy={62} r={54} fill={fill} />
    <Ellipse cx={60} cy={103} rx={34} ry={4} fill="#212529" opacity={0.08} />
  </>
);

export const Box = ({ fill = PURPLE, shade = DEEP_PURPLE, ribbon = YELLOW }) => (
  <>
    <Path d="M31 60h58v36a7 7 0 0 1-7 7H38a7 7 0 0 1-7-7Z" fill={fill} />
    <Rect x={31} y={60} width={58} height={7} fill={shade} />
    <Rect x={54} y={60} width={12} height={43} fill={ribbon} />
  </>
);

export const Lid = ({ fill = PINK, ribbon = YELLOW, knot = AMBER }) => (
  <>
    <Path
      d="M60 44c-4-13-13-20-19-15-6 6 3 15 19 15Zm0 0c4-13 13-20 19-15 6 6-3 15-19 15Z"
      fill="none"
      stroke={ribbon}
      strokeWidth={5}
      strokeLinejoin="round"
    />
    <Rect x={25} y={45} width={70} height={17} rx={5} fill={fill} />
    <Rect x={53} y={45} width={14} height={17} fill={ribbon} />
    <Rect x={54} y={39} width={12} height={9} rx={4} fill={knot} />
  </>
);

export const Coin = ({ x, y, r, tilt = 0 }: Spot & { tilt?: number }) => (
  <G transform={`translate(${x} ${y}) rotate(${tilt}) scale(${r / 10})`}>
    <Circle r={10} fill={AMBER} />
    <Circle r={8.2} fill={YELLOW} />
    <Path
      d="M2.6-2.6C1.4-4.4-2.7-4.2-2.7-1.9c0 2.7 5.4 1.1 5.4 3.8 0 2.3-4.1 2.5-5.4.7M0-5.6V5.6"
      fill="none"
      stroke="#FFF4D6"
      strokeWidth={1.4}
      strokeLinecap="round"
    />
  </G>
);
