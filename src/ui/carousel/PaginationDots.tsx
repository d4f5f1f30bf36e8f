import { View } from "react-native";
import { interpolateColor, useAnimatedStyle, type SharedValue } from "react-native-reanimated";
import { cn } from "@/core/classNames";
import { AnimatedView } from "../AnimatedView";
import { Pressable } from "../Pressable";
import { useCurrentPage } from "./useCurrentPage";

interface PaginationDotsProps {
  count: number;
  /** The position in pages. It runs past both ends when the carousel loops. */
  progress: SharedValue<number>;
  onPress: (index: number) => void;
  className?: string | undefined;
}

/** Between two pages, both dots share the active width, so that the row's length stays constant. */
export function PaginationDots({ count, progress, onPress, className }: PaginationDotsProps) {
  const current = useCurrentPage(count, progress);
  return (
    <View role="tablist" className={cn("flex-row gap-2 p-2", className)}>
      {Array.from({ length: count }, (_, index) => (
        <Pressable
          key={index}
          role="tab"
          aria-label={`${index + 1} / ${count}`}
          aria-selected={index === current}
          hitSlop={{ top: 20, bottom: 20, left: 4, right: 4 }}
          onPress={() => onPress(index)}
        >
          <Dot index={index} count={count} progress={progress} />
        </Pressable>
      ))}
    </View>
  );
}

function Dot({ index, count, progress }: Omit<PaginationDotsProps, "onPress"> & { index: number }) {
  const style = useAnimatedStyle(() => {
    const ahead = (((progress.value - index) % count) + count) % count;
    const active = Math.max(0, 1 - Math.min(ahead, count - ahead));
    return {
      width: 4 + 20 * active,
      backgroundColor: interpolateColor(active, [0, 1], ["#ced4da", "#212529"]),
    };
  });
  return <AnimatedView className="h-1 rounded-full" style={style} />;
}
