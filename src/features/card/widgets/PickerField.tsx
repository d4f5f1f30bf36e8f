import { useState } from "react";
import { View } from "react-native";
import { ChoiceBox } from "@/ui/Field";
import { OptionPicker, type PickerOption } from "./OptionPicker";

interface PickerFieldProps {
  label: string;
  placeholder: string;
  /** The picker's title. */
  title: string;
  options: PickerOption[];
  value: string | undefined;
  onSelect: (option: PickerOption) => void;
  loadingText?: string | undefined;
  onRetry?: (() => unknown) | undefined;
}

/** A form field whose value is chosen from a list. */
export function PickerField({ label, placeholder, value, ...picker }: PickerFieldProps) {
  const [isOpen, setOpen] = useState(false);
  const isSelected = (option: PickerOption) => option.value === value;
  return (
    <View>
      <ChoiceBox
        label={label}
        value={picker.options.find(isSelected)?.label}
        placeholder={placeholder}
        onPress={() => setOpen(true)}
      />
      <OptionPicker
        {...picker}
        visible={isOpen}
        isSelected={isSelected}
        onClose={() => setOpen(false)}
      />
    </View>
  );
}
