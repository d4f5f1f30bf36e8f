import { View } from "react-native";
import { CheckCircleFill } from "@/ui/icons/checkCircleFill";
import { ThemedText } from "@/ui/ThemedText";
import { EntriesBadge } from "../widgets/EntriesBadge";

export function FriendRow({ name, entries }: { name: string; entries: number | null }) {
  return (
    <View className="flex-row items-center gap-2">
      <ThemedText type="Body/SM/Semi-bold" numberOfLines={1} className="flex-1 text-neutral-900">
        {name}
      </ThemedText>
      {entries !== null && <EntriesBadge count={entries} />}
      <CheckCircleFill className="size-5 text-success-500" />
    </View>
  );
}
