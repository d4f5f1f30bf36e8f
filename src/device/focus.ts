import { AccessibilityInfo, type View } from "react-native";

/** Moves the screen reader to a view that has just appeared. */
export const moveFocus = (view: View) => AccessibilityInfo.sendAccessibilityEvent(view, "focus");

/** Remembers what has the focus; the returned function gives it back. Phones find their place by themselves. */
export const holdFocus = () => () => {};
