import {
  useSyncExternalStore,
  type ComponentProps,
  type ComponentPropsWithRef,
  type ReactNode,
} from "react";
import { Keyboard, ScrollView, View, type ViewStyle } from "react-native";

/** The height of the on-screen keyboard, which shrinks the visual viewport but not the layout. */
function keyboardHeight(): number {
  const viewport = window.visualViewport;
  if (!viewport) return 0;
  return Math.max(
    0,
    Math.round(window.innerHeight - viewport.height * viewport.scale - viewport.offsetTop),
  );
}

function onChange(listener: () => void): () => void {
  const viewport = window.visualViewport;
  viewport?.addEventListener("resize", listener);
  viewport?.addEventListener("scroll", listener);
  return () => {
    viewport?.removeEventListener("resize", listener);
    viewport?.removeEventListener("scroll", listener);
  };
}

const useKeyboardHeight = () => useSyncExternalStore(onChange, keyboardHeight);

export const KeyboardProvider = ({ children }: { children?: ReactNode }) => children;

export function KeyboardAvoidingView({
  behavior: _padding,
  automaticOffset: _measured,
  style,
  ...props
}: ComponentProps<typeof View> & { behavior?: "padding"; automaticOffset?: boolean }) {
  return <View style={[style, { paddingBottom: useKeyboardHeight() }]} {...props} />;
}

/**
 * The browser scrolls to the focused field by itself; it only needs the space to leave below it.
 */
export function KeyboardAwareScrollView({
  bottomOffset = 0,
  extraKeyboardSpace = 0,
  style,
  children,
  ...props
}: ComponentPropsWithRef<typeof ScrollView> & {
  bottomOffset?: number;
  extraKeyboardSpace?: number;
}) {
  const keyboard = useKeyboardHeight();
  // This CSS property is missing from React Native's types.
  const scrollPadding = { scrollPaddingBottom: keyboard + bottomOffset } as ViewStyle;
  return (
    <ScrollView style={[style, scrollPadding]} {...props}>
      {children}
      {keyboard > 0 && <View style={{ height: keyboard + extraKeyboardSpace }} />}
    </ScrollView>
  );
}

export function KeyboardBar({
  inset,
  style,
  ...props
}: ComponentProps<typeof View> & { inset: number }) {
  const translateY = Math.min(0, inset - useKeyboardHeight());
  return <View style={[style, { transform: [{ translateY }] }]} {...props} />;
}

export function onKeyboardHide(listener: () => void): () => void {
  let open = keyboardHeight() > 0;
  return onChange(() => {
    const wasOpen = open;
    open = keyboardHeight() > 0;
    if (wasOpen && !open) listener();
  });
}

export function closeKeyboard() {
  if (keyboardHeight() > 0) Keyboard.dismiss();
}

export const endTyping = closeKeyboard;
