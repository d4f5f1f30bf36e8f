import {
  useSyncExternalStore,
  type ComponentProps,
  type ComponentPropsWithRef,
  type ReactNode,
} from "react";
import { Keyboard, ScrollView, View, type ViewStyle } from "react-native";

/** A keyboard on the screen shrinks only what is seen of the page: this many points lie under it. */
function covered(): number {
  const seen = window.visualViewport;
  if (!seen) return 0;
  return Math.max(0, Math.round(window.innerHeight - seen.height * seen.scale - seen.offsetTop));
}

function onChange(listener: () => void): () => void {
  const seen = window.visualViewport;
  seen?.addEventListener("resize", listener);
  seen?.addEventListener("scroll", listener);
  return () => {
    seen?.removeEventListener("resize", listener);
    seen?.removeEventListener("scroll", listener);
  };
}

const useCovered = () => useSyncExternalStore(onChange, covered);

export const KeyboardProvider = ({ children }: { children?: ReactNode }) => children;

export function KeyboardAvoidingView({
  behavior: _padding,
  automaticOffset: _measured,
  style,
  ...props
}: ComponentProps<typeof View> & { behavior?: "padding"; automaticOffset?: boolean }) {
  return <View style={[style, { paddingBottom: useCovered() }]} {...props} />;
}

/** The browser itself scrolls to the focused field; it only has to know how much room to leave below. */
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
  const keyboard = useCovered();
  // A property of CSS, which React Native's types don't know.
  const room = { scrollPaddingBottom: keyboard + bottomOffset } as ViewStyle;
  return (
    <ScrollView style={[style, room]} {...props}>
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
  const translateY = Math.min(0, inset - useCovered());
  return <View style={[style, { transform: [{ translateY }] }]} {...props} />;
}

export function onKeyboardHide(listener: () => void): () => void {
  let open = covered() > 0;
  return onChange(() => {
    const wasOpen = open;
    open = covered() > 0;
    if (wasOpen && !open) listener();
  });
}

export function closeKeyboard() {
  if (covered() > 0) Keyboard.dismiss();
}
