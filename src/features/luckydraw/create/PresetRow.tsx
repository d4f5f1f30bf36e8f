import { useState } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { moveCaretToEnd } from "@/device/caret";
import { closeKeyboard } from "@/device/keyboard";
import { useTranslation } from "@/i18n/i18n";
import { Input } from "@/ui/Input";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";

interface PresetRowProps {
  /** What the numbers stand for, for screen readers. */
  name: string;
  presets: number[];
  labelOf: (preset: number) => string;
  /** Null before a choice; "other" when the field's number counts. */
  choice: number | "other" | null;
  onPreset: (preset: number) => void;
  text: string;
  onChangeText: (text: string) => void;
  onFocus: () => void;
  onBlur: () => void;
  disabled?: boolean;
}

const frameOf = (isChosen: boolean) =>
  cn(
    "h-12 min-w-0 flex-1 rounded-lg border px-0",
    isChosen ? "border-neutral-900" : "border-neutral-300",
  );

/** A few numbers to pick from, and a field for any other. */
export function PresetRow(props: PresetRowProps) {
  const { t } = useTranslation();
  const [isFocused, setFocused] = useState(false);
  const choice = isFocused ? "other" : props.choice;

  function pick(preset: number) {
    // A phone reports the blur later, when its text must no longer override the preset.
    setFocused(false);
    closeKeyboard();
    props.onPreset(preset);
  }

  return (
    <View className="flex-row gap-2">
      {props.presets.map((preset) => (
        <Pressable
          key={preset}
          role="radio"
          aria-checked={choice === preset}
          disabled={props.disabled}
          debounceDelay={0}
          onPress={() => pick(preset)}
          className={cn(frameOf(choice === preset), "items-center justify-center")}
        >
          <ThemedText
            type={props.choice === preset ? "Body/SM/Semi-bold" : "Body/SM/Regular"}
            className={choice === preset ? "text-neutral-900" : "text-neutral-700"}
          >
            {props.labelOf(preset)}
          </ThemedText>
        </Pressable>
      ))}
      <Input
        aria-label={`${props.name}: ${t("common.other")}`}
        keyboardType="number-pad"
        placeholder={isFocused ? "" : t("common.other")}
        placeholderTextColor="#6c757d"
        editable={!props.disabled}
        value={props.text}
        onChangeText={props.onChangeText}
        onFocus={(event) => {
          moveCaretToEnd(event, props.text);
          setFocused(true);
          props.onFocus();
        }}
        onBlur={() => {
          if (isFocused) props.onBlur();
          setFocused(false);
        }}
        className={cn(frameOf(choice === "other"), "text-center")}
      />
    </View>
  );
}
