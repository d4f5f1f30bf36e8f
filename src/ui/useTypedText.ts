import { useState } from "react";
import { noteKeys } from "@/device/lastInput";

/** Marks with which a pasted address would look like another one than is paid. No keyboard composes with them. */
const directionMarks = /[\u200e\u200f\u202a-\u202e\u2066-\u2069]/;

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
        setLast({ typed: directionMarks.test(typed) ? cleaned : typed, cleaned });
        onChangeText?.(cleaned);
      })(typed);
    },
  };
}
