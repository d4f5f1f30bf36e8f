/** Browsers need no gesture root, so the first screen doesn't load react-native-gesture-handler. */
export { View as GestureRoot } from "react-native";
