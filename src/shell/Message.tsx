import { View } from "react-native";
import { ThemedText, type ThemedTextType } from "@/ui/ThemedText";

interface MessageProps {
  title: string;
  text: string;
  /** The style of the title: smaller in a sheet than on a screen of its own. */
  type: ThemedTextType;
}

/** What a screen or a sheet has to say, in one line and then in full. */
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
