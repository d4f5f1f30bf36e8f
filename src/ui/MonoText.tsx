import { monospaceFont } from "@/device/monospace";
import { Text, type TextProps } from "./Text";

/** A text in the system's monospaced font, for recovery phrases, logs and JSON. */
export function MonoText({ size = 12, style, ...props }: TextProps & { size?: number }) {
  const font = { fontFamily: monospaceFont, fontSize: size, lineHeight: size * 1.5 };
  return <Text style={[font, style]} {...props} />;
}
