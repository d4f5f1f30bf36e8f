import { type ReactNode } from "react";
import { View } from "react-native";
import { useReducedMotion } from "react-native-reanimated";
import { Circle, G, Path, Rect, Svg } from "react-native-svg";
import { AnimatedView } from "@/ui/AnimatedView";

const rise = { from: { transform: [{ translateY: 40 }] }, to: { transform: [{ translateY: 0 }] } };
const pop = {
  from: { transform: [{ scale: 0 }] },
  "70%": { transform: [{ scale: 1.15 }] },
  to: { transform: [{ scale: 1 }] },
};
const burst = {
  from: { opacity: 0, transform: [{ scale: 0.6 }] },
  to: { opacity: 1, transform: [{ scale: 1 }] },
};

/** An animated wallet: a card slides up, a tick appears and confetti flies. */
export function AccountReadyIllustration({ width }: { width: number }) {
  return (
    <View aria-hidden style={{ width, height: (width * 232) / 280 }}>
      <Layer>
        <Circle cx={140} cy={116} r={104} fill="#ecebff" />
      </Layer>
      <Layer motion={rise} delay={150}>
        <G transform="rotate(-10 140 110)">
          <Rect x={70} y={52} width={132} height={84} rx={12} fill="#ffbe0b" />
          <Rect x={84} y={68} width={22} height={16} rx={4} fill="#fff" />
        </G>
      </Layer>
      <Layer>
        <Rect x={62} y={88} width={156} height={104} rx={20} fill="#4c48ff" />
        <Path d="M62 108c0-11 9-20 20-20h116c11 0 20 9 20 20v12H62Z" fill="#5a57ff" />
        <Rect x={170} y={126} width={60} height={36} rx={18} fill="#2e2bb5" />
        <Circle cx={189} cy={144} r={8} fill="#fff" />
      </Layer>
      <Layer motion={pop} delay={450} origin="33% 78%">
        <Circle cx={92} cy={182} r={30} fill="#fff" />
        <Circle cx={92} cy={182} r={24} fill="#34c759" />
        <Path
          d="M81 183l8 8 15-17"
          stroke="#fff"
          strokeWidth={6}
          strokeLinecap="round"
          strokeLinejoin="round"
        />
      </Layer>
      <Layer motion={burst} delay={550}>
        <G strokeWidth={6} strokeLinecap="round">
          <Path d="M48 62l6 8" stroke="#4c48ff" />
          <Path d="M226 52l-5 9" stroke="#34c759" />
          <Path d="M244 100l9 2" stroke="#ffbe0b" />
          <Path d="M30 112l-9 3" stroke="#ef4444" />
        </G>
        <Circle cx={92} cy={30} r={5} fill="#34c759" />
        <Circle cx={196} cy={24} r={5} fill="#4c48ff" />
        <Circle cx={246} cy={150} r={4} fill="#4c48ff" />
        <Circle cx={34} cy={158} r={4} fill="#ffbe0b" />
      </Layer>
    </View>
  );
}

interface LayerProps {
  motion?: typeof rise | typeof pop | typeof burst;
  delay?: number;
  /** The origin of the scale animation. */
  origin?: string;
  children: ReactNode;
}

function Layer({ motion, delay = 0, origin = "50% 50%", children }: LayerProps) {
  const still = useReducedMotion() || !motion;
  return (
    <AnimatedView
      className="absolute inset-0"
      style={[
        { transformOrigin: origin },
        !still && {
          animationName: motion,
          animationDuration: 350,
          animationDelay: delay,
          animationFillMode: "backwards",
          animationTimingFunction: "ease-out",
        },
      ]}
    >
      <Svg width="100%" height="100%" viewBox="0 0 280 232" fill="none">
        {children}
      </Svg>
    </AnimatedView>
  );
}
