import { router } from "expo-router";
import { useProfile } from "@/core/profile";
import { useTranslation } from "@/i18n/i18n";
import { SettingsItem } from "@/ui/SettingsItem";

/** The personal details and the e-mail address. Without `onEmailPress` the address is only shown. */
export function IdentityRows({ onEmailPress }: { onEmailPress?: (() => void) | undefined }) {
  const { t } = useTranslation("accountSec");
  const { profile } = useProfile();
  return (
    <>
      <SettingsItem
        icon="icUser"
        title={t("detailTitle")}
        onPress={() => router.push("/settings/personal-details")}
      />
      <SettingsItem
        icon="icEmail"
        title={t("emailTitle")}
        value={profile ? profile.email || "None" : "--"}
        onPress={onEmailPress}
        className="opacity-100"
      />
    </>
  );
}
