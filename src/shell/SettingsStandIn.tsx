import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { NotBuiltYet } from "./NotBuiltYet";
import { useLogout } from "./useLogout";

/** Until the settings are built, this is where users sign out. */
export function SettingsStandIn() {
  const { t } = useTranslation("settings");
  const logout = useLogout();
  return (
    <View className="flex-1 bg-background p-4">
      <NotBuiltYet />
      <Button onPress={() => void logout()}>
        <Text>{t("logout.confirm")}</Text>
      </Button>
    </View>
  );
}
