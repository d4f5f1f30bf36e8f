import { View } from "react-native";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";
import { UserAvatar } from "@/ui/UserAvatar";
import type { UserSearchResult } from "./userSearch";

interface SearchResultItemProps {
  user: UserSearchResult;
  onSelect: (user: UserSearchResult) => void;
}

export function SearchResultItem({ user, onSelect }: SearchResultItemProps) {
  return (
    <Pressable
      role="button"
      onPress={() => onSelect(user)}
      className="flex-row items-center gap-3 rounded-2xl border border-neutral-300 p-3 active:opacity-60"
    >
      <UserAvatar size="sm" username={user.username} />
      <View className="flex-1">
        <ThemedText type="Body/MD/Semi-bold" numberOfLines={1} className="text-neutral-900">
          @{user.username}
        </ThemedText>
        {/* Whole, because a link may name an address that only begins like a known one. */}
        <ThemedText type="Body/SM/Regular" className="leading-5 text-neutral-700">
          {user.email}
        </ThemedText>
      </View>
    </Pressable>
  );
}
