import { View } from "react-native";
import { logger } from "@/core/logger";
import { useProfile } from "@/core/profile";
import { useIsAmbassador } from "@/features/ambassador/queries";
import { CreatorBadge } from "@/features/ambassador/widgets/CreatorBadge";
import { systemAlert } from "@/device/systemAlert";
import { useTranslation } from "@/i18n/i18n";
import { useLogout } from "@/shell/useLogout";
import { Avatar } from "@/ui/Avatar";
import { Button } from "@/ui/Button";
import { IcLogout } from "@/ui/icons/icLogout";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { useNavigationHistory } from "@/ui/useNavigationHistory";
import { SettingsPage } from "../SettingsPage";
import { AboutGroup, AccountGroup, SupportGroup } from "./groups";

const log = logger.child({ screen: "Settings" });

function ProfileHead() {
  const username = useProfile().profile?.username;
  const { isAmbassador } = useIsAmbassador();
  return (
    <View className="items-center gap-2">
      <Avatar size="3xl" fallback={username} />
      <ThemedText
        role="heading"
        type="Heading/SM/Semi-bold"
        numberOfLines={1}
        className="max-w-full"
      >
        {username ? `@${username}` : "--"}
      </ThemedText>
      {isAmbassador && <CreatorBadge className="self-center" />}
    </View>
  );
}

export function SettingsScreen() {
  const { t } = useTranslation();
  const { navigateBack } = useNavigationHistory();
  const logout = useLogout();

  const handleLogout = () =>
    systemAlert(t("settings.logout.title"), t("settings.logout.message"), [
      { text: t("common.cancel"), style: "cancel" },
      {
        text: t("settings.logout.confirm"),
        style: "destructive",
        onPress() {
          log.info("User logout");
          void logout();
        },
      },
    ]);

  return (
    <SettingsPage onBack={navigateBack}>
      <ProfileHead />
      <AccountGroup />
      <AboutGroup />
      <SupportGroup />
      <Button variant="none" className="flex-row gap-2 self-center" onPress={handleLogout}>
        <Text>{t("settings.signOut")}</Text>
        <IcLogout className="size-5" />
      </Button>
    </SettingsPage>
  );
}
