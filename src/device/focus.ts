import { AccessibilityInfo, type View } from "react-native";

/** Moves the screen reader, in the browser also the keyboard's focus, to what has just appeared. */
export const moveFocus = (view: View) => AccessibilityInfo.sendAccessibilityEvent(view, "focus");

/** Remembers what has the focus; the returned function gives it back. Phones find their place by themselves. */
export const holdFocus = () => () => {};

/** A browser announces a dialog by its name; phones read what it holds. */
export const nameAfterFirstLine = (_view: View) => {};
