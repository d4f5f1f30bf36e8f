import { type ComponentProps, type ComponentPropsWithRef, type ComponentType } from "react";
import { Keyboard, type ScrollView } from "react-native";
import {
  KeyboardAwareScrollView as AwareScrollView,
  useReanimatedKeyboardAnimation,
} from "react-native-keyboard-controller";
import Animated, { useAnimatedStyle } from "react-native-reanimated";

export { KeyboardAvoidingView, KeyboardProvider } from "react-native-keyboard-controller";

/**
 * The library's ref is a ScrollView with one extra method, so it is typed as a plain ScrollView.
 */
export const KeyboardAwareScrollView = AwareScrollView as ComponentType<
  ComponentPropsWithRef<typeof ScrollView> & { bottomOffset?: number; extraKeyboardSpace?: number }
>;

/**
 * A view that moves with the keyboard's top edge. `inset` is bottom padding that it already has.
 */
export function KeyboardBar({
  inset,
  style,
  ...props
}: ComponentProps<typeof Animated.View> & { inset: number }) {
  // The value is zero while the keyboard is closed, and minus its height while it is open.
  const { height } = useReanimatedKeyboardAnimation();
  const followKeyboard = useAnimatedStyle(() => ({
    transform: [{ translateY: Math.min(0, height.value + inset) }],
  }));
  return <Animated.View style={[style, followKeyboard]} {...props} />;
}

export function onKeyboardHide(listener: () => void): () => void {
  const subscription = Keyboard.addListener("keyboardDidHide", listener);
  return () => subscription.remove();
}

export function closeKeyboard() {
  if (Keyboard.isVisible()) Keyboard.dismiss();
}
