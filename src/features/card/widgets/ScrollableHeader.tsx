import { type ReactNode } from "react";
import { ScrollView, View, type ScrollViewProps } from "react-native";
import {
  Extrapolation,
  interpolate,
  useAnimatedStyle,
  useSharedValue,
} from "react-native-reanimated";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { cn } from "@/core/classNames";
import { AnimatedView } from "@/ui/AnimatedView";
import { GoBackButton } from "@/ui/GoBackButton";
import { ThemedText } from "@/ui/ThemedText";

/** Without the device's top inset. */
const EXPANDED = 106;
const COLLAPSED = 64;
const TRAVEL = EXPANDED - COLLAPSED;

type OnScroll = NonNullable<ScrollViewProps["onScroll"]>;

/** The scroll position, and the handler that feeds it. */
export function useScrollableHeaderAnimation() {
  const scrollY = useSharedValue(0);
  const scrollHandler: OnScroll = ({ nativeEvent }) => scrollY.set(nativeEvent.contentOffset.y);
  return { scrollY, scrollHandler };
}

function between(y: number, from: number, to: number, start: number, end: number) {
  "worklet";
  return interpolate(y, [from, to], [start, end], Extrapolation.CLAMP);
}

interface ScrollableHeaderProps extends Pick<
  ScrollViewProps,
  "onScroll" | "scrollEnabled" | "showsVerticalScrollIndicator" | "contentContainerStyle"
> {
  title: string;
  children: ReactNode;
  className?: string | undefined;
  headerClassName?: string | undefined;
}

/** A scroll view whose large title gives way to a small one beside the back button. */
export function ScrollableHeader({
  title,
  children,
  className,
  headerClassName,
  onScroll,
  scrollEnabled = true,
  showsVerticalScrollIndicator = true,
  contentContainerStyle,
}: ScrollableHeaderProps) {
  const { top } = useSafeAreaInsets();
  const { scrollY, scrollHandler } = useScrollableHeaderAnimation();

  const header = useAnimatedStyle(() => ({
    height: top + between(scrollY.value, 0, TRAVEL, EXPANDED, COLLAPSED),
  }));
  const smallTitle = useAnimatedStyle(() => ({
    opacity: between(scrollY.value, TRAVEL / 2, TRAVEL, 0, 1),
    transform: [{ translateX: between(scrollY.value, 0, TRAVEL, 20, 0) }],
  }));
  const largeTitle = useAnimatedStyle(() => ({
    opacity: between(scrollY.value, 0, TRAVEL / 2, 1, 0),
    transform: [{ translateY: between(scrollY.value, 0, TRAVEL, 0, -20) }],
  }));

  return (
    <View className={cn("flex-1", className)}>
      <AnimatedView
        pointerEvents="box-none"
        className={cn("absolute inset-x-0 top-0 z-10 overflow-hidden", headerClassName)}
        style={[{ paddingTop: top }, header]}
      >
        <View className="h-16 flex-row items-center px-4">
          <GoBackButton />
          <AnimatedView
            aria-hidden
            pointerEvents="none"
            className="absolute inset-x-[60px]"
            style={smallTitle}
          >
            <ThemedText type="Heading/XSM/Semi-bold" numberOfLines={1} className="text-center">
              {title}
            </ThemedText>
          </AnimatedView>
        </View>
        <AnimatedView pointerEvents="none" className="px-4 pt-1" style={largeTitle}>
          <ThemedText role="heading" type="Heading/MD/Semi-bold" numberOfLines={1}>
            {title}
          </ThemedText>
        </AnimatedView>
      </AnimatedView>
      <ScrollView
        bounces={false}
        overScrollMode="never"
        scrollEventThrottle={16}
        scrollEnabled={scrollEnabled}
        showsVerticalScrollIndicator={showsVerticalScrollIndicator}
        onScroll={(event) => {
          scrollHandler(event);
          onScroll?.(event);
        }}
        contentContainerStyle={[{ paddingTop: top + EXPANDED }, contentContainerStyle]}
      >
        {children}
      </ScrollView>
    </View>
  );
}
