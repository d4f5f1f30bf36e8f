import { cn } from "@/core/classNames";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";

interface PillProps {
  label: string;
  isSelected: boolean;
  onPress: () => void;
  className?: string;
}

/** One of a row of filters. The row has the role "tablist". */
export function Pill({ label, isSelected, onPress, className }: PillProps) {
  return (
    <Pressable
      role="tab"
      aria-selected={isSelected}
      hitSlop={4}
      debounceDelay={0}
      onPress={onPress}
      className={cn(
        "min-h-9 items-center justify-center rounded-full px-3 active:opacity-70",
        isSelected ? "bg-neutral-900" : "bg-neutral-200",
        className,
      )}
    >
      <ThemedText
        type="Body/SM/Semi-bold"
        className={isSelected ? "text-white" : "text-neutral-900"}
      >
        {label}
      </ThemedText>
    </Pressable>
  );
}
