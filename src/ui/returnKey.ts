import { type TextInputProps } from "react-native";

/** Has a field's return key do what the button of its form does. */
export const returnKey = (onSubmit: (() => void) | undefined): TextInputProps => ({
  onSubmitEditing: onSubmit,
  // A phone's keyboard closes. A browser reads only the second line, and keeps the focus for another try.
  submitBehavior: "blurAndSubmit",
  blurOnSubmit: false,
});
