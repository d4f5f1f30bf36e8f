import { router } from "expo-router";
import { View } from "react-native";
import { useProfile } from "@/core/profile";
import { useTranslation } from "@/i18n/i18n";
import { Avatar } from "./Avatar";
import { IcBell } from "./icons/icBell";
import { IcWallet } from "./icons/icWallet";
import { RoundButton } from "./RoundButton";

interface HeaderActionsProps {
  showWallet?: boolean | undefined;
  showNotifications?: boolean | undefined;
  showProfile?: boolean | undefined;
  unreadNotificationsCount?: number | undefined;
}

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
        <RoundButton
          aria-label={t("controls.accounts")}
          hitSlop={4}
          onPress={() => router.push("/account/account-detail")}
          className="size-10 bg-neutral-200"
        >
          <IcWallet className="size-4 text-neutral-900" />
        </RoundButton>
      )}
      {showNotifications && (
        <RoundButton
          aria-label={
            unread > 0
              ? t("controls.unreadNotifications", { count: unread })
              : t("controls.notifications")
          }
          hitSlop={4}
          onPress={() => router.push("/home/notifications")}
          className="size-10 bg-neutral-200"
        >
          <IcBell className="size-4 text-neutral-900" />
          {unread > 0 && (
            <View className="absolute right-0 top-0 size-3 rounded-full border border-white bg-red-500" />
          )}
        </RoundButton>
      )}
      {showProfile && (
        <RoundButton
          aria-label={t("controls.profile")}
          hitSlop={4}
          onPress={() => router.push("/settings")}
          className="size-10"
        >
          <Avatar src={profile?.avatarUrl} fallback={profile?.username} size="md" />
        </RoundButton>
      )}
    </View>
  );
}
