/** In a browser gestures need no root, so the first screen doesn't wait for their library. */
export { View as GestureRoot } from "react-native";
