import { View } from "react-native";
import { MonoText } from "@/ui/MonoText";
import { ThemedText } from "@/ui/ThemedText";

/** A record as indented JSON under a title. */
export function DebugSection({ title, data }: { title: string; data: unknown }) {
  if (data === null || data === undefined) return null;
  return (
    <View className="gap-2">
      <ThemedText role="heading" type="Body/SM/Semi-bold">
        {title}
      </ThemedText>
      <View className="rounded-2xl bg-neutral-200 p-4">
        <MonoText className="text-neutral-800">{JSON.stringify(data, null, 2)}</MonoText>
      </View>
    </View>
  );
}
