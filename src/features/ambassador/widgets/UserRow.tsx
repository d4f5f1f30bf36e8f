import { type ReactNode } from "react";
import { View } from "react-native";
import { formatShortDate } from "@/i18n/dates";
import { Avatar } from "@/ui/Avatar";
import { ThemedText } from "@/ui/ThemedText";
import type { NamedUser } from "../model";

export const handleOf = (name: string) => (name ? `@${name}` : "");

interface UserRowProps {
  user: NamedUser;
  date: string | null | undefined;
  /** Follows the name. */
  badge?: ReactNode;
  /** Stands at the right end. */
  children?: ReactNode;
}

export function UserRow({ user, date, badge, children }: UserRowProps) {
  const name = user.username || user.email || "";
  return (
    <View className="min-h-12 flex-row items-center gap-3">
      <Avatar size="md" src={user.avatarUrl} fallback={name || "U"} />
      <View className="flex-1 gap-1">
        <View className="flex-row items-center gap-2">
          <ThemedText
            type="Body/SM/Semi-bold"
            numberOfLines={1}
            className="shrink text-neutral-900"
          >
            {handleOf(name)}
          </ThemedText>
          {badge}
        </View>
        {!!date && (
          <ThemedText type="Body/XSM/Regular" className="text-neutral-600">
            {formatShortDate(date)}
          </ThemedText>
        )}
      </View>
      {children}
    </View>
  );
}
