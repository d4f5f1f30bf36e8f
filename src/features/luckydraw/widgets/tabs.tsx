import { View } from "react-native";
import { cn } from "@/core/classNames";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";

interface TabButtonProps {
  title: string;
  isActive: boolean;
  onPress: () => void;
}

/** One filter in a row of pills. */
export function TabButton({ title, isActive, onPress }: TabButtonProps) {
  return (
    <Pressable
      role="tab"
      aria-selected={isActive}
      hitSlop={4}
      debounceDelay={0}
      onPress={onPress}
      className={cn(
        "h-9 items-center justify-center rounded-full px-4 active:opacity-70",
        isActive ? "bg-neutral-900" : "bg-neutral-100",
      )}
    >
      <ThemedText
        type={isActive ? "Body/SM/Semi-bold" : "Body/SM/Regular"}
        className={isActive ? "text-white" : "text-neutral-900"}
      >
        {title}
      </ThemedText>
    </Pressable>
  );
}

interface SegmentedTabsProps<Value> {
  tabs: [value: Value, title: string][];
  value: Value;
  /** Also called for the tab that is already selected. */
  onChange: (value: Value) => void;
}

/** Pills of equal width in a track. */
export function SegmentedTabs<Value extends string>({
  tabs,
  value,
  onChange,
}: SegmentedTabsProps<Value>) {
  return (
    <View role="tablist" className="flex-row rounded-full bg-neutral-200 p-1">
      {tabs.map(([tab, title]) => (
        <Pressable
          key={tab}
          role="tab"
          aria-selected={tab === value}
          hitSlop={{ top: 4, bottom: 4 }}
          debounceDelay={0}
          onPress={() => onChange(tab)}
          className={cn(
            "min-h-10 flex-1 items-center justify-center rounded-full",
            tab === value && "bg-white",
          )}
        >
          <ThemedText
            type={tab === value ? "Body/SM/Semi-bold" : "Body/SM/Regular"}
            className={tab === value ? "text-neutral-900" : "text-neutral-700"}
          >
            {title}
          </ThemedText>
        </Pressable>
      ))}
    </View>
  );
}
