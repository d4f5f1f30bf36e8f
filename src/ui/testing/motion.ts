import { getAnimatedStyle } from "react-native-reanimated";
import { type ReactTestInstance } from "react-test-renderer";

/** The animated style of the element, or of its nearest animated ancestor. */
export function movingStyle(element: ReactTestInstance): unknown {
  let view = element;
  while (!("jestAnimatedStyle" in view.props) && view.parent) view = view.parent;
  return getAnimatedStyle(view);
}
