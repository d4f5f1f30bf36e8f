import { View } from "react-native";
import { openNotificationSettings } from "@/device/notifications";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { IcBell } from "@/ui/icons/icBell";
import { SpokenText } from "@/ui/SpokenText";
import { Text } from "@/ui/Text";

export function CheckinPermissionBanner() {
  const { t } = useTranslation("fridayDraw.checkin");
  return (
    <View className="h-12 flex-row items-center gap-2 bg-info-100 px-4">
      <IcBell className="size-5 text-info-700" />
      <SpokenText type="Body/SM/Semi-bold" numberOfLines={1} className="flex-1 text-info-700">
        {t("enableReminders")}
      </SpokenText>
      <Button
        size="xsm"
        className="bg-info-700"
        onPress={() => void openNotificationSettings().catch(() => {})}
      >
        <Text className="text-sm">{t("open")}</Text>
      </Button>
    </View>
  );
}
