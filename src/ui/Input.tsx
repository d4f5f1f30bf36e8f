import { useContext } from "react";
import { TextInput, type TextStyle } from "react-native";
import { cn } from "@/core/classNames";
import { labelledBy } from "@/device/labelledBy";
import { numberPad, plainDigits } from "@/device/numberPad";
import { LabelId } from "./Field";
import { type PropsOf } from "./props";
import { useTypedText } from "./useTypedText";

const font = { fontFamily: "Inter_400Regular", fontSize: 16, fontWeight: 400 } satisfies TextStyle;

/** A `style` replaces the font settings and is not merged with them. */
export function Input({
  className,
  placeholderClassName: _placeholder,
  style = font,
  ...props
}: PropsOf<typeof TextInput>) {
  const { keyboardType, value, onChangeText } = props;
  // Android doesn't know this keyboard, and offers any other for it.
  const clean = keyboardType === "ascii-capable" ? plainDigits : undefined;
  return (
    <TextInput
      className={cn(
        "h-12 rounded-md border border-input bg-background px-4 py-1 text-foreground focus:border-neutral-900 web:outline-none",
        !props.placeholderTextColor && "placeholder:text-neutral-500",
        props.editable === false && "opacity-50",
        className,
      )}
      style={style}
      {...props}
      {...useTypedText(value, onChangeText, clean)}
      {...numberPad(keyboardType, onChangeText)}
      {...labelledBy(useContext(LabelId))}
    />
  );
}
