import { format } from "date-fns/format";
import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { IcBell } from "@/ui/icons/icBell";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";
import { useLocalDay } from "@/ui/useLocalDay";
import { isUnread, type NotificationViewItem } from "./model";

interface NotificationItemProps {
  notification: NotificationViewItem;
  onPress: (notification: NotificationViewItem) => void;
}

export function NotificationItem({ notification, onPress }: NotificationItemProps) {
  const { t } = useTranslation("notifications");
  useLocalDay();
  const time = Date.parse(notification.time);
  return (
    <Pressable
      role="button"
      onPress={() => onPress(notification)}
      className="flex-row gap-3 border-b border-neutral-200 py-4 active:opacity-70"
    >
      <View className="pt-0.5">
        <IcBell className="size-4 text-neutral-900" />
      </View>
      <View className="flex-1 gap-1">
        <View className="flex-row items-center gap-2">
          <ThemedText type="Heading/XSM/Semi-bold" className="flex-1 text-neutral-900">
            {notification.title}
          </ThemedText>
          {isUnread(notification) && (
            <View
              role="img"
              aria-label={t("unread")}
              className="size-2 rounded-full bg-error-500"
            />
          )}
        </View>
        <ThemedText type="Body/SM/Regular" numberOfLines={2} className="leading-5 text-neutral-700">
          {notification.message}
        </ThemedText>
        {!Number.isNaN(time) && (
          <ThemedText type="Body/XSM/Regular" className="text-neutral-600">
            {/* The date is English in every language, like the backend's texts above it. */}
            {format(time, "MMM d")}
          </ThemedText>
        )}
      </View>
    </Pressable>
  );
}
