import { View } from "react-native";
import { cn } from "@/core/classNames";
import { useAnalytics } from "@/core/analytics/useAnalytics";
import { useScreenTracking } from "@/core/analytics/useScreenTracking";
import { useTranslation } from "@/i18n/i18n";
import { HorizontalTabs } from "@/ui/HorizontalTabs";
import { Loaded } from "@/ui/Loaded";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { PagedList } from "@/ui/PagedList";
import { SafeArea } from "@/ui/SafeArea";
import { Spinner } from "@/ui/Spinner";
import { ThemedText } from "@/ui/ThemedText";
import { EmptyState } from "./EmptyState";
import {
  isUnread,
  NotificationTags,
  type NotificationTag,
  type NotificationViewItem,
} from "./model";
import { NotificationItem } from "./NotificationItem";
import { useNotifications } from "./useNotifications";

interface NotificationTabsProps {
  activeTag: NotificationTag;
  onTagPress: (tag: NotificationTag) => void;
}

const NotificationTabs = ({ activeTag, onTagPress }: NotificationTabsProps) => (
  <HorizontalTabs
    tabs={NotificationTags}
    activeTab={activeTag}
    onTabPress={onTagPress}
    className="pt-4"
  />
);

const Waiting = ({ text, isLarge = false }: { text: string; isLarge?: boolean }) => (
  <View className={cn("items-center justify-center gap-2 py-4", isLarge && "grow")}>
    <Spinner size={isLarge ? 36 : 20} />
    <ThemedText type="Body/SM/Regular" className="text-neutral-600">
      {text}
    </ThemedText>
  </View>
);

export function NotificationsScreen() {
  useScreenTracking("Notifications");
  const { t } = useTranslation("notifications");
  const analytics = useAnalytics();
  const inbox = useNotifications();

  function press(item: NotificationViewItem) {
    if (isUnread(item)) void inbox.markAsRead(item.id);
    analytics.logUserAction("notification_pressed", {
      notification_id: item.id,
      notification_type: item.type,
    });
  }

  const waiting = <Waiting isLarge text={t("loading")} />;
  // The list goes on loading pages while none of them holds an item of the tag.
  const hasList = inbox.filteredNotifications.length > 0 || inbox.hasMore;
  return (
    <SafeArea
      scrollable={false}
      edges={["top", "left", "right"]}
      className="bg-background"
      header={
        <>
          <NavigationHeader type="back" />
          <ThemedText
            role="heading"
            type="Heading/SM/Semi-bold"
            className="px-4 pt-2 text-neutral-900"
          >
            {t("title")}
          </ThemedText>
          <NotificationTabs activeTag={inbox.activeTag} onTagPress={inbox.setActiveTag} />
        </>
      }
    >
      {hasList ? (
        <PagedList
          key={inbox.activeTag}
          query={inbox.query}
          items={inbox.filteredNotifications}
          keyExtractor={({ id }) => id}
          renderItem={(item) => <NotificationItem notification={item} onPress={press} />}
          gap={0}
          empty={<EmptyState />}
          skeleton={waiting}
          loadingMore={<Waiting text={t("loadingMore")} />}
          onEndReachedThreshold={0.3}
          onRefresh={inbox.refreshNotifications}
          contentContainerStyle={{ paddingBottom: 20 }}
        />
      ) : (
        <Loaded read={inbox.query} loading={waiting}>
          {() => <EmptyState />}
        </Loaded>
      )}
    </SafeArea>
  );
}
