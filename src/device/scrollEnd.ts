import { type ScrollView } from "react-native";

/** Phones report the end of a drag themselves, among the scroll events. */
export const onScrollEnd = (_view: ScrollView, _listener: () => void) => () => {};
