import { useState } from "react";
import { noteKeys } from "@/device/lastInput";

/**
 * For a field that hands on its text cleaned. The field itself keeps what was typed: a keyboard that is still composing,
 * such as a Japanese or Burmese one, would write everything again into a text that changes meanwhile.
 */
export function useTypedText(
  value: string | undefined,
  onChangeText: ((text: string) => void) | undefined,
  clean = (text: string) => text,
) {
  const [last, setLast] = useState({ typed: "", cleaned: "" });
  return {
    value: value === last.cleaned ? last.typed : value,
    onChangeText(typed: string) {
      noteKeys((text) => {
        const cleaned = clean(text);
        setLast({ typed, cleaned });
        onChangeText?.(cleaned);
      })(typed);
    },
  };
}
