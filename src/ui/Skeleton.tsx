import { useReducedMotion } from "react-native-reanimated";
import { cn } from "@/core/classNames";
import { AnimatedView } from "./AnimatedView";
import { type PropsOf } from "./props";
import { useRest } from "./useRest";

const pulse = { from: { opacity: 1 }, "50%": { opacity: 0.5 }, to: { opacity: 1 } };

/** A placeholder for loading content. The caller's classes set its size and shape. */
export function Skeleton({ className, style, ...props }: PropsOf<typeof AnimatedView>) {
  const reduced = useReducedMotion();
  const rest = useRest();
  return (
    <AnimatedView
      className={cn("rounded-md bg-secondary dark:bg-muted", className)}
      style={[
        !reduced && {
          animationName: pulse,
          animationDuration: 2000,
          animationTimingFunction: "ease-in-out",
          animationIterationCount: "infinite",
          ...rest,
        },
        style,
      ]}
      {...props}
    />
  );
}
