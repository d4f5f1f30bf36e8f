import { View } from "react-native";
import { cn } from "@/core/classNames";
import { Spinner } from "@/ui/Spinner";
import { ThemedText } from "@/ui/ThemedText";

interface LoadingNoticeProps {
  text: string;
  size?: number | undefined;
  className?: string | undefined;
}

export function LoadingNotice({ text, size = 36, className }: LoadingNoticeProps) {
  return (
    <View className={cn("items-center justify-center gap-3 py-10", className)}>
      <Spinner size={size} />
      <ThemedText type="Body/SM/Regular" className="text-center text-neutral-700">
        {text}
      </ThemedText>
    </View>
  );
}
