import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { getBiometricLabel } from "@/shell/biometrics/label";
import { useBiometricAuth } from "@/shell/biometrics/useBiometricAuth";
import { useBiometricGuard } from "@/shell/biometrics/useBiometricGuard";
import { useShowEnableBiometric } from "@/shell/biometrics/useShowEnableBiometric";
import { SettingsGroup } from "@/ui/SettingsGroup";
import { SettingsLabel } from "@/ui/SettingsRow";
import { SettingsSwitch } from "@/ui/SettingsSwitch";
import { SettingsPage } from "../SettingsPage";

const protectedActions = [
  { section: "accountSection", actions: ["sendWithdraw", "buySell", "accountAction"] },
  { section: "zorviCardSection", actions: ["viewCardDetail"] },
  { section: "settingsSection", actions: ["exportWallet"] },
] as const;

export function BiometricsSettingsScreen() {
  const { t, i18n } = useTranslation("biometric.settingsPage");
  const { isEnabled, typeName, setEnabled, reloadSettings } = useBiometricAuth();
  const { guard } = useBiometricGuard();
  const showEnableBiometric = useShowEnableBiometric();

  async function toggle(turnOn: boolean) {
    if (turnOn) {
      if (await showEnableBiometric()) await reloadSettings();
    } else if (await guard("disable_biometrics")) await setEnabled(false);
  }

  return (
    <SettingsPage title={t("title")}>
      <SettingsGroup footer={t("description")}>
        <SettingsSwitch
          icon={typeName === "face_id" ? "icFaceId" : "icFingerprint"}
          title={getBiometricLabel(typeName, i18n.translate)}
          value={isEnabled}
          onValueChange={(turnOn) => void toggle(turnOn)}
          isLast
        />
      </SettingsGroup>
      {protectedActions.map(({ section, actions }) => (
        <SettingsGroup key={section} title={t(section)}>
          {actions.map((action) => (
            <View key={action} className="min-h-12 flex-row items-center px-4">
              <SettingsLabel title={t(action)} iconClassName="" />
            </View>
          ))}
        </SettingsGroup>
      ))}
    </SettingsPage>
  );
}
