import { View } from "react-native";
import { useScreenSize } from "@/device/screenSize";
import { IcFilter } from "@/ui/icons/icFilter";
import { Check } from "@/ui/icons/check";
import { useGlobalModal } from "@/ui/modal/modalStack";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";
import type { FilterOption } from "./filters";

interface FilterDropdownProps<Value> {
  options: FilterOption<Value>[];
  selectedFilter: Value;
  onSelectFilter: (value: Value) => void;
}

/** On a small phone, 40% of the screen would hide the last option. */
const minSheetHeight = 300;

export function FilterDropdown<Value extends string>(props: FilterDropdownProps<Value>) {
  const { showBottomSheet } = useGlobalModal();
  const { height } = useScreenSize();
  const label = props.options.find(({ value }) => value === props.selectedFilter)?.label ?? "All";
  const open = () =>
    showBottomSheet({
      title: "Filter",
      component: FilterOptions<Value>,
      props,
      options: { snapPoints: [Math.max(0.4 * height, minSheetHeight)], enablePanDownToClose: true },
    });
  return (
    <Pressable
      role="button"
      aria-label={`Filter: ${label}`}
      hitSlop={4}
      onPress={open}
      className="min-h-9 flex-row items-center gap-1.5 self-start rounded-full border border-neutral-300 px-3 active:opacity-70"
    >
      <IcFilter className="size-4 text-neutral-900" />
      <ThemedText type="Body/SM/Regular" className="text-neutral-700">
        Filter:
      </ThemedText>
      <ThemedText type="Body/SM/Semi-bold" className="text-neutral-900">
        {label}
      </ThemedText>
    </Pressable>
  );
}

function FilterOptions<Value extends string>({
  options,
  selectedFilter,
  onSelectFilter,
  onDismiss,
}: FilterDropdownProps<Value> & { onDismiss: () => void }) {
  return (
    <View role="radiogroup" aria-label="Filter">
      {options.map(({ value, label }) => {
        const isSelected = value === selectedFilter;
        return (
          <Pressable
            key={value}
            role="radio"
            aria-checked={isSelected}
            onPress={() => {
              onSelectFilter(value);
              onDismiss();
            }}
            className="min-h-12 flex-row items-center justify-between active:opacity-70"
          >
            <ThemedText
              type={isSelected ? "Body/MD/Semi-bold" : "Body/MD/Regular"}
              className={isSelected ? "text-neutral-900" : "text-neutral-600"}
            >
              {label}
            </ThemedText>
            {isSelected && <Check className="size-5 text-neutral-900" />}
          </Pressable>
        );
      })}
    </View>
  );
}
