import type { View } from "react-native";

/** A ref callback. On a phone a recognised drag cancels the press under it by itself. */
export const ignoreClickAfterDrag = (_view: View | null): (() => void) | undefined => undefined;
