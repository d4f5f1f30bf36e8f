import { View } from "react-native";
import { ThemedText, type ThemedTextType } from "@/ui/ThemedText";

interface MessageProps {
  title: string;
  text: string;
  /** The title's text style. */
  type: ThemedTextType;
}

/** A title with an explanation below it. */
export function Message({ title, text, type }: MessageProps) {
  return (
    <View className="gap-2">
      <ThemedText role="heading" type={type} className="text-center">
        {title}
      </ThemedText>
      <ThemedText className="text-center text-neutral-600">{text}</ThemedText>
    </View>
  );
}
