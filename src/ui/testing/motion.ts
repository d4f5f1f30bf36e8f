import { getAnimatedStyle } from "react-native-reanimated";
import { type ReactTestInstance } from "react-test-renderer";

/** The style that moves an element: its own or that of the next animated view around it. */
export function movingStyle(element: ReactTestInstance): unknown {
  let view = element;
  while (!("jestAnimatedStyle" in view.props) && view.parent) view = view.parent;
  return getAnimatedStyle(view);
}
