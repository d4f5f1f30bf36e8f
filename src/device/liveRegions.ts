import { Platform } from "react-native";

/** Whether the screen reader speaks what changes in a view with `aria-live`. An iPhone's doesn't. */
export const hasLiveRegions = Platform.OS !== "ios";
