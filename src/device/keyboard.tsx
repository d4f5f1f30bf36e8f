import { type ComponentProps, type ComponentPropsWithRef, type ComponentType } from "react";
import { Keyboard, type ScrollView } from "react-native";
import {
  KeyboardAwareScrollView as AwareScrollView,
  useReanimatedKeyboardAnimation,
} from "react-native-keyboard-controller";
import Animated, { useAnimatedStyle } from "react-native-reanimated";

export { KeyboardAvoidingView, KeyboardProvider } from "react-native-keyboard-controller";

/** Its reference is a scroll view with one method more, so it serves callers that expect a scroll view. */
export const KeyboardAwareScrollView = AwareScrollView as ComponentType<
  ComponentPropsWithRef<typeof ScrollView> & { bottomOffset?: number; extraKeyboardSpace?: number }
>;

/** Follows the keyboard's top edge frame by frame; `inset` is the part of its way that the bar keeps free itself. */
export function KeyboardBar({
  inset,
  style,
  ...props
}: ComponentProps<typeof Animated.View> & { inset: number }) {
  // Zero while the keyboard is closed, and minus its height while it is open.
  const { height } = useReanimatedKeyboardAnimation();
  const ride = useAnimatedStyle(() => ({
    transform: [{ translateY: Math.min(0, height.value + inset) }],
  }));
  return <Animated.View style={[style, ride]} {...props} />;
}

export function onKeyboardHide(listener: () => void): () => void {
  const subscription = Keyboard.addListener("keyboardDidHide", listener);
  return () => subscription.remove();
}

export function closeKeyboard() {
  if (Keyboard.isVisible()) Keyboard.dismiss();
}
