import { ScrollView, View } from "react-native";
import { cn } from "@/core/classNames";
import { Button } from "./Button";
import { HStack } from "./HStack";
import { ThemedText } from "./ThemedText";

interface HorizontalTab<Value> {
  id: string;
  label: string;
  value: Value;
}

interface HorizontalTabsProps<Value> {
  tabs: readonly HorizontalTab<Value>[];
  activeTab: Value;
  onTabPress: (value: Value) => void;
  className?: string | undefined;
}

/** A row of pills that scrolls sideways. The selection changes only with `activeTab`. */
export function HorizontalTabs<Value>({
  tabs,
  activeTab,
  onTabPress,
  className,
}: HorizontalTabsProps<Value>) {
  return (
    <View className={cn("py-2", className)}>
      <ScrollView
        horizontal
        directionalLockEnabled
        alwaysBounceVertical={false}
        showsHorizontalScrollIndicator={false}
        // As high as the box: a pill is lower than a finger needs, and is touched around its edges too.
        className="-my-2"
        contentContainerClassName="px-4 py-2"
      >
        <HStack space={2} role="tablist">
          {tabs.map(({ id, label, value }) => {
            const active = value === activeTab;
            return (
              <Button
                key={id}
                role="tab"
                aria-selected={active}
                size="none"
                hitSlop={{ top: 6, bottom: 6 }}
                className={cn(
                  "rounded-full px-4 py-2",
                  active ? "bg-neutral-900" : "bg-neutral-200",
                )}
                onPress={() => onTabPress(value)}
              >
                <ThemedText
                  type={active ? "Body/SM/Semi-bold" : "Body/SM/Regular"}
                  className={active ? "text-white" : "text-neutral-900"}
                >
                  {label}
                </ThemedText>
              </Button>
            );
          })}
        </HStack>
      </ScrollView>
    </View>
  );
}
