import { router } from "expo-router";
import { View } from "react-native";
import { useProfile } from "@/core/profile";
import { useTranslation } from "@/i18n/i18n";
import { Avatar } from "./Avatar";
import { Button } from "./Button";
import { IcBell } from "./icons/icBell";
import { IcWallet } from "./icons/icWallet";

interface HeaderActionsProps {
  showWallet?: boolean | undefined;
  showNotifications?: boolean | undefined;
  showProfile?: boolean | undefined;
  unreadNotificationsCount?: number | undefined;
}

const circle = "h-10 w-10 rounded-full bg-neutral-200 px-0";

/** The round buttons at the top right of the tabs' screens. */
export function HeaderActions({
  showWallet = false,
  showNotifications = false,
  showProfile = true,
  unreadNotificationsCount: unread = 0,
}: HeaderActionsProps) {
  const { t } = useTranslation();
  const { profile } = useProfile();
  return (
    <View className="flex-row items-center gap-2">
      {showWallet && (
        <Button
          size="icon"
          aria-label={t("controls.accounts")}
          hitSlop={4}
          onPress={() => router.push("/account/account-detail")}
          className={circle}
        >
          <IcWallet className="h-4 w-4 text-neutral-900" />
        </Button>
      )}
      {showNotifications && (
        <Button
          size="icon"
          aria-label={
            unread > 0
              ? t("controls.unreadNotifications", { count: unread })
              : t("controls.notifications")
          }
          hitSlop={4}
          onPress={() => router.push("/home/notifications")}
          className={circle}
        >
          <IcBell className="h-4 w-4 text-neutral-900" />
          {unread > 0 && (
            <View className="absolute right-0 top-0 h-3 w-3 rounded-full border border-white bg-red-500" />
          )}
        </Button>
      )}
      {showProfile && (
        <Button
          size="icon"
          aria-label={t("controls.profile")}
          hitSlop={4}
          onPress={() => router.push("/settings")}
          className="h-10 w-10 rounded-full px-0"
        >
          <Avatar src={profile?.avatarUrl} fallback={profile?.username} size="md" />
        </Button>
      )}
    </View>
  );
}
