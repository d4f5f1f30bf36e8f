import { View } from "react-native";
import { Circle, Path, Rect, Svg } from "react-native-svg";
import { cn } from "@/core/classNames";
import { AnimatedView } from "@/ui/AnimatedView";
import { ArrowDown } from "@/ui/icons/arrowDown";
import { Check } from "@/ui/icons/check";
import { IcClose } from "@/ui/icons/icClose";
import { Spinner } from "@/ui/Spinner";
import { useReducedMotion } from "react-native-reanimated";
import type { StatementPhase } from "./model";

const marks = {
  idle: { ground: "bg-primary-500", Icon: ArrowDown },
  generating: { ground: "bg-white", Icon: undefined },
  ready: { ground: "bg-success-500", Icon: Check },
  failed: { ground: "bg-error-500", Icon: IcClose },
};

const pop = {
  animationName: { from: { transform: [{ scale: 0.4 }] }, to: { transform: [{ scale: 1 }] } },
  animationDuration: 250,
  animationTimingFunction: "ease-out",
} as const;

/** A statement's page, with a mark that tells how far it is. */
export function StatementPicture({ phase }: { phase: StatementPhase }) {
  const isStill = useReducedMotion();
  const { ground, Icon } = marks[phase];
  return (
    <View aria-hidden className="size-32">
      <Svg width={128} height={128} viewBox="0 0 128 128" fill="none" strokeLinecap="round">
        <Circle cx={64} cy={64} r={64} fill="#ecebff" />
        <Rect
          x={32}
          y={26}
          width={58}
          height={76}
          rx={8}
          fill="#c9c7ff"
          transform="rotate(-8 61 64)"
        />
        <Rect x={36} y={24} width={60} height={78} rx={8} fill="#ffffff" />
        <Rect x={44} y={33} width={20} height={13} rx={3} fill="#4c48ff" />
        <Path d="M71 37h17M71 43h10" stroke="#ced4da" strokeWidth={3} />
        <Path d="M45.5 58h22M45.5 69h16M45.5 80h24M45.5 91h13" stroke="#dee2e6" strokeWidth={3} />
        <Path d="M79 58h8M76 69h11M80 80h7" stroke="#7c79ff" strokeWidth={3} />
      </Svg>
      <AnimatedView
        key={phase}
        className={cn(
          "absolute bottom-1 right-1 size-11 items-center justify-center rounded-full border-4 border-white",
          ground,
        )}
        style={!isStill && pop}
      >
        {Icon ? <Icon strokeWidth={2.5} className="size-5 text-white" /> : <Spinner />}
      </AnimatedView>
    </View>
  );
}
