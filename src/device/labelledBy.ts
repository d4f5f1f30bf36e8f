import { Platform, type TextInputProps } from "react-native";

/**
 * Names a text field by the label with this `nativeID`, for Android, which speaks the text of a filled
 * field in place of its `aria-label`.
 */
export const labelledBy = (id: string | undefined): TextInputProps =>
  Platform.OS === "android" && id ? { "aria-labelledby": id } : {};
