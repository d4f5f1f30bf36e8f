import { type ReactNode } from "react";
import { View } from "react-native";
import { FadeInDown, FadeInUp } from "react-native-reanimated";
import { cn } from "@/core/classNames";
import { TooltipArrow } from "./icons/tooltipArrow";
import { TextClassContext } from "./Text";

export type TooltipSide = "top" | "bottom";

/** The minimum distance between a bubble and the screen's edges, in points. */
export const margin = 16;

/** The left edge of a bubble that is centred on `centre` as far as the screen allows. */
export const leftEdge = (centre: number, width: number, screen: number) =>
  Math.max(margin, Math.min(centre - width / 2, screen - margin - width));

/** A bubble moves away from its trigger while it fades in. */
export const entering = {
  top: FadeInDown.withInitialValues({ opacity: 0, transform: [{ translateY: 3 }] }).duration(150),
  bottom: FadeInUp.withInitialValues({ opacity: 0, transform: [{ translateY: -5 }] }).duration(150),
};

interface TooltipBubbleProps {
  side: TooltipSide;
  arrow: boolean;
  /** The horizontal distance from the bubble's centre to the trigger's centre. */
  arrowShift: number;
  className?: string | undefined;
  children?: ReactNode;
}

export function TooltipBubble({
  side,
  arrow,
  arrowShift,
  className,
  children,
}: TooltipBubbleProps) {
  return (
    <TextClassContext value="font-body text-xs text-primary-foreground">
      {arrow && (
        <View
          className={cn(
            "absolute inset-x-0 items-center",
            side === "top" ? "bottom-[-3.5px] rotate-180" : "top-[-3.5px]",
          )}
        >
          <View style={{ transform: [{ translateX: side === "top" ? -arrowShift : arrowShift }] }}>
            <TooltipArrow className="text-primary" />
          </View>
        </View>
      )}
      <View className={cn("rounded-[6px] bg-primary px-3 py-2", className)}>{children}</View>
    </TextClassContext>
  );
}
