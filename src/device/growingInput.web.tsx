import { useStore } from "jotai";
import { useCallback, useLayoutEffect } from "react";
import { TextInput, type TextStyle } from "react-native";
import type { AtomInputProps, GrowingInputProps } from "./growingInput";

// A plain object, since a style sheet's padding would lose against a caller's inline one.
// `fieldSizing` is missing from React Native's types. Where a browser doesn't know it, the input is as
// wide as 20 characters and has to shrink.
const growing = {
  fieldSizing: "content",
  flexShrink: 1,
  minWidth: 0,
  paddingRight: 4,
  outlineWidth: 0,
} as TextStyle;

export const GrowingInput = ({ style, ...props }: GrowingInputProps) => (
  <TextInput {...props} style={[style, growing]} />
);

/**
 * Doesn't render for a key: the browser has shown the text and sized the input already, and even the
 * smallest render walks through all the navigators above. Only a text that differs is written back.
 */
export function AtomInput({ ref, textAtom, onChangeText, ...props }: AtomInputProps) {
  const store = useStore();
  const show = useCallback(() => write(ref.current, store.get(textAtom)), [ref, store, textAtom]);
  useLayoutEffect(() => {
    show();
    return store.sub(textAtom, show);
  }, [show, store, textAtom]);
  return (
    <GrowingInput
      {...props}
      ref={ref}
      onChangeText={(text) => {
        onChangeText?.(text);
        // A refused key leaves the atom as it was, and must be taken out of the input.
        show();
      }}
    />
  );
}

function write(field: TextInput | null, text: string) {
  const input = field as unknown as HTMLInputElement | null;
  if (input && input.value !== text) input.value = text;
}
