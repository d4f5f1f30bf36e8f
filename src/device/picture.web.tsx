import { Image, type ImageProps } from "expo-image";
import { StyleSheet, View } from "react-native";

/**
 * expo-image flattens classes and styles into one object, which react-native-web rejects. So a
 * wrapping View takes both.
 */
export const Picture = ({ style, alt, accessibilityLabel, ...props }: ImageProps) => (
  <View style={[{ overflow: "hidden" }, style]}>
    {/* An empty text marks a picture as decoration, which on a phone it is by default. */}
    <Image
      style={StyleSheet.absoluteFill}
      accessibilityLabel={accessibilityLabel ?? alt ?? ""}
      {...props}
    />
  </View>
);
