import { Image, type ImageProps } from "expo-image";
import { StyleSheet, View } from "react-native";

/**
 * expo-image melts classes and styles into one record, which the browser's styling refuses.
 * A view around the picture takes both.
 */
export const Picture = ({ style, ...props }: ImageProps) => (
  <View style={[{ overflow: "hidden" }, style]}>
    <Image style={StyleSheet.absoluteFill} {...props} />
  </View>
);
