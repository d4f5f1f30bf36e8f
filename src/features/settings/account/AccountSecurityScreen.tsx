import { router } from "expo-router";
import { useProfile } from "@/core/profile";
import { useTranslation } from "@/i18n/i18n";
import { useBiometricAuth } from "@/shell/biometrics/useBiometricAuth";
import { SettingsGroup } from "@/ui/SettingsGroup";
import { SettingsItem } from "@/ui/SettingsItem";
import { SettingsPage } from "../SettingsPage";
import { IdentityRows } from "./IdentityRows";
import { isDiscoverable } from "./DiscoverableScreen";

export function AccountSecurityScreen() {
  const { t } = useTranslation();
  const { profile } = useProfile();
  const { isEnabled, settings } = useBiometricAuth();
  const onOrOff = (isOn: boolean) => t(`biometric.settingsPage.${isOn ? "on" : "off"}`);
  return (
    <SettingsPage title={t("accountSec.accountSecTitle")}>
      <SettingsGroup>
        <IdentityRows />
        <SettingsItem
          icon="icFingerprint"
          title={t("biometric.settingsPage.title")}
          value={settings ? onOrOff(isEnabled) : "--"}
          onPress={() => router.push("/settings/biometrics")}
        />
        <SettingsItem
          icon="icEye"
          title={t("p2pTransfer.discoverable.title")}
          value={profile ? onOrOff(isDiscoverable(profile)) : "--"}
          onPress={() => router.push("/settings/discoverable")}
          isLast
        />
      </SettingsGroup>
    </SettingsPage>
  );
}
