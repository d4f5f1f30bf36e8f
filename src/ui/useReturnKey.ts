import { type TextInputProps } from "react-native";
import { useNewest } from "@/device/lastInput";

/** Has a field's return key do what the button of its form does. */
export const useReturnKey = (onSubmit: (() => void) | undefined): TextInputProps => ({
  onSubmitEditing: useNewest(() => onSubmit?.()),
  // A phone's keyboard closes. A browser reads only the second line, and keeps the focus for another try.
  submitBehavior: "blurAndSubmit",
  blurOnSubmit: false,
});
