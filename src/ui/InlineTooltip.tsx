import { useImperativeHandle, useRef, useState, type ReactNode, type Ref } from "react";
import { Pressable, useWindowDimensions, View } from "react-native";
import { FadeOut } from "react-native-reanimated";
import { cn } from "@/core/classNames";
import { AnimatedView } from "./AnimatedView";
import { type PropsOf } from "./props";
import { entering, leftEdge, margin, TooltipBubble, type TooltipSide } from "./TooltipBubble";

interface TooltipInlineContentProps extends PropsOf<typeof View> {
  side?: TooltipSide | undefined;
  arrow?: boolean | undefined;
}

/** A bubble above or below the nearest positioned view; it scrolls with the screen. */
export function TooltipInlineContent({
  side = "bottom",
  arrow = true,
  className,
  children,
  style,
  ...props
}: TooltipInlineContentProps) {
  const { width: screen } = useWindowDimensions();
  const container = useRef<View>(null);
  const [shift, setShift] = useState(0);
  // The bubble is centred on its trigger, so near an edge of the screen it has to give way.
  const keepOnScreen = (width: number) =>
    container.current?.measure((_x, _y, _width, _height, x) => {
      const centre = x + screen / 2;
      setShift(leftEdge(centre, width, screen) - (centre - width / 2));
    });
  return (
    <AnimatedView
      entering={entering[side]}
      exiting={FadeOut.duration(100)}
      pointerEvents="none"
      className={cn(
        "absolute inset-x-0 z-50 items-center",
        side === "top" ? "bottom-full" : "top-full",
      )}
    >
      <View
        ref={container}
        className={cn("items-center", side === "top" ? "mb-2" : "mt-2")}
        style={[{ width: screen }, style]}
        {...props}
      >
        <View
          role="alert"
          onLayout={(event) => keepOnScreen(event.nativeEvent.layout.width)}
          style={{ maxWidth: screen - 2 * margin, transform: [{ translateX: shift }] }}
        >
          <TooltipBubble side={side} arrow={arrow} arrowShift={-shift} className={className}>
            {children}
          </TooltipBubble>
        </View>
      </View>
    </AnimatedView>
  );
}

export interface InlineTooltipHandle {
  open: () => void;
  close: () => void;
  toggle: () => void;
  isOpen: boolean;
}

interface InlineTooltipProps {
  trigger: ReactNode;
  children: ReactNode;
  side?: TooltipSide | undefined;
  arrow?: boolean | undefined;
  contentClassName?: string | undefined;
  className?: string | undefined;
  ref?: Ref<InlineTooltipHandle> | undefined;
}

/**
 * A trigger with its explanation; only the trigger and the handle open and close it. Where more
 * rows follow, the row that holds it needs "z-10" as well, or they are drawn over the bubble.
 */
export function InlineTooltip({
  trigger,
  children,
  side,
  arrow,
  contentClassName,
  className,
  ref,
}: InlineTooltipProps) {
  const [isOpen, setOpen] = useState(false);
  const toggle = () => setOpen((open) => !open);
  useImperativeHandle(
    ref,
    () => ({ open: () => setOpen(true), close: () => setOpen(false), toggle, isOpen }),
    [isOpen],
  );
  return (
    <View className={cn("relative z-10", className)}>
      <Pressable role="button" aria-expanded={isOpen} hitSlop={14} onPress={toggle}>
        {trigger}
      </Pressable>
      {isOpen && (
        <TooltipInlineContent side={side} arrow={arrow} className={contentClassName}>
          {children}
        </TooltipInlineContent>
      )}
    </View>
  );
}
