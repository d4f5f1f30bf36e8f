import { type TextStyle } from "react-native";
import { Text, type TextProps } from "./Text";

const outfit = { fontFamily: "Outfit_600SemiBold", fontWeight: 600 } satisfies TextStyle;
const interSemiBold = { fontFamily: "Inter_600SemiBold", fontWeight: 600 } satisfies TextStyle;
const inter = { fontFamily: "Inter_400Regular", fontWeight: 400 } satisfies TextStyle;

const typeStyles = {
  "Display/XL/Semi-bold": { ...outfit, fontSize: 80 },
  "Display/LG/Semi-bold": { ...outfit, fontSize: 61 },
  "Display/MD/Semi-bold": { ...outfit, fontSize: 47 },
  "Heading/LG/Semi-bold": { ...outfit, fontSize: 36, lineHeight: 43.2 },
  "Heading/MD/Semi-bold": { ...outfit, fontSize: 27 },
  "Heading/SM/Semi-bold": { ...outfit, fontSize: 21 },
  "Heading/XSM/Semi-bold": { ...outfit, fontSize: 16 },
  "Body/MD/Semi-bold": { ...interSemiBold, fontSize: 16 },
  "Body/MD/Regular": { ...inter, fontSize: 16 },
  "Body/SM/Semi-bold": { ...interSemiBold, fontSize: 14 },
  "Body/SM/Regular": { ...inter, fontSize: 14 },
  "Body/XSM/Semi-bold": { ...interSemiBold, fontSize: 12 },
  "Body/XSM/Regular": { ...inter, fontSize: 12 },
} satisfies Record<string, TextStyle>;

export type ThemedTextType = keyof typeof typeStyles;

export interface ThemedTextProps extends TextProps {
  type?: ThemedTextType | undefined;
  /** Accepted but ignored: the app has only a light theme. */
  lightColor?: string | undefined;
  darkColor?: string | undefined;
}

/** A text in one of the named styles. They carry no colour: that comes from classes, as in `Text`. */
export function ThemedText({
  type = "Body/MD/Regular",
  lightColor: _light,
  darkColor: _dark,
  style,
  ...props
}: ThemedTextProps) {
  return <Text style={[typeStyles[type], style]} {...props} />;
}
