import { ScrollView } from "react-native";
import { cn } from "@/core/classNames";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";

interface ChipsProps<Value extends string> {
  label: string;
  values: readonly Value[];
  /** The text of a chip; its value by default. */
  textOf?: (value: Value) => string;
  value: Value;
  onChange: (value: Value) => void;
  editable?: boolean;
  className?: string;
}

/** One choice out of a row that scrolls sideways. */
export function Chips<Value extends string>({
  label,
  values,
  textOf = String,
  value,
  onChange,
  editable = true,
  className,
}: ChipsProps<Value>) {
  return (
    <ScrollView
      horizontal
      role="radiogroup"
      aria-label={label}
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      className={cn("-mx-4 grow-0", !editable && "opacity-50", className)}
      contentContainerClassName="gap-2 px-4 py-1"
    >
      {values.map((option) => (
        <Pressable
          key={option}
          role="radio"
          aria-checked={option === value}
          disabled={!editable}
          hitSlop={4}
          onPress={() => onChange(option)}
          className={cn(
            "h-9 justify-center rounded-full border px-3 active:opacity-70",
            option === value ? "border-neutral-900 bg-neutral-900" : "border-neutral-300 bg-white",
          )}
        >
          <ThemedText
            type="Body/XSM/Semi-bold"
            className={option === value ? "text-white" : "text-neutral-900"}
          >
            {textOf(option)}
          </ThemedText>
        </Pressable>
      ))}
    </ScrollView>
  );
}
