import { Path } from "react-native-svg";
import { useReducedMotion } from "react-native-reanimated";
import { useTranslation } from "@/i18n/i18n";
import { cn } from "@/core/classNames";
import { AnimatedView } from "./AnimatedView";
import { icon, type IconComponent } from "./icons/icon";
import { type PropsOf } from "./props";
import { useRest } from "./useRest";

const Loader = icon(
  "loader",
  <Path d="M12 2.5v4M18.7 5.3l-2.8 2.8M21.5 12h-4M18.7 18.7l-2.8-2.8M12 21.5v-4M5.3 18.7l2.8-2.8M2.5 12h4M5.3 5.3l2.8 2.8" />,
);

const turn = {
  from: { transform: [{ rotate: "0deg" }] },
  to: { transform: [{ rotate: "360deg" }] },
};
const fade = { from: { opacity: 1 }, "50%": { opacity: 0.4 }, to: { opacity: 1 } };

interface SpinnerProps extends PropsOf<typeof AnimatedView> {
  size?: number | undefined;
  color?: string | undefined;
  iconComponent?: IconComponent | undefined;
  easing?: "linear" | "ease-in-out" | undefined;
  /** The duration of one rotation, in milliseconds. */
  duration?: number | undefined;
}

/**
 * A spinning indicator. With reduced motion it pulses instead, since a still one would look frozen.
 */
export function Spinner({
  size = 24,
  color = "black",
  iconComponent: Icon = Loader,
  easing = "linear",
  duration = 1000,
  className,
  style,
  ...props
}: SpinnerProps) {
  const { t } = useTranslation();
  const reduced = useReducedMotion();
  const rest = useRest();
  return (
    <AnimatedView
      // Changing the key restarts the animation with the new timing.
      key={`${easing} ${duration}`}
      role="progressbar"
      aria-label={t("controls.loading")}
      className={cn("items-center justify-center", className)}
      style={[
        {
          animationName: reduced ? fade : turn,
          animationDuration: duration,
          animationTimingFunction: easing,
          animationIterationCount: "infinite",
          ...rest,
        },
        style,
      ]}
      {...props}
    >
      <Icon width={size} height={size} stroke={color} />
    </AnimatedView>
  );
}
