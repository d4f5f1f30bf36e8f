import type { FocusEvent } from "react-native";

export function moveCaretToEnd({ currentTarget }: FocusEvent, text: string) {
  const field = currentTarget as unknown as HTMLInputElement;
  requestAnimationFrame(() => {
    // Tabbing into a field selects its text, and the first key may already have been typed.
    const isUntouched = field.value === text && field.selectionStart === field.selectionEnd;
    if (isUntouched) field.setSelectionRange(text.length, text.length);
  });
}
