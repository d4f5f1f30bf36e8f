import { router } from "expo-router";
import { useAtomValue } from "jotai";
import { handleOpenInBrowser } from "@/core/browser";
import { FAQ_URL, PRIVACY_POLICY_URL, TERMS_URL } from "@/core/constants";
import { appConfig } from "@/device/appConfig";
import { useMyReferral } from "@/features/ambassador/queries";
import { getLanguageName, useTranslation } from "@/i18n/i18n";
import { useAdminAccess } from "@/shell/admin/useAdminAccess";
import { useBiometricGuard } from "@/shell/biometrics/useBiometricGuard";
import { handleCheckForUpdate } from "@/shell/updates/otaController";
import { SettingsGroup } from "@/ui/SettingsGroup";
import { SettingsItem } from "@/ui/SettingsItem";
import { useShowCloseAccount } from "../wallet/closeAccountSheet";
import { isClosingAccountAtom } from "../wallet/closure";
import { useShowExportWallet } from "../wallet/exportWalletSheet";
import { useShowLanguagePicker } from "./languageSheet";
import { handleSendLogs } from "./problemReport";
import { useInternalTeam } from "./useInternalTeam";

const open = (url: string) => () => void handleOpenInBrowser(url);

export function AccountGroup() {
  const { t, i18n } = useTranslation();
  const { data: referral } = useMyReferral();
  const inviteCode = referral?.inviteCode;
  const showLanguagePicker = useShowLanguagePicker();
  const showExportWallet = useShowExportWallet();
  return (
    <SettingsGroup title={t("account.accountTitle")}>
      <SettingsItem
        icon="icUser"
        title={t("account.securityTitle")}
        onPress={() => router.push("/settings/account-security")}
      />
      <SettingsItem
        icon="icReferrer"
        title={t("ambassador.referrer.title")}
        value={referral === undefined ? "--" : inviteCode && `@${inviteCode}`}
        disabled={!!inviteCode}
        className="opacity-100"
        onPress={() => router.push("/ambassador/referrer")}
      />
      <SettingsItem
        icon="icBell"
        title={t("account.notificationTitle")}
        onPress={() => router.push("/settings/notification")}
      />
      <SettingsItem
        icon="icTranslate"
        title={t("settings.language")}
        value={getLanguageName(i18n.language)}
        onPress={showLanguagePicker}
      />
      <SettingsItem
        icon="icWallet"
        title={t("settings.exportWallet.title")}
        onPress={() => void showExportWallet()}
        isLast
      />
    </SettingsGroup>
  );
}

function TeamRows() {
  const { t } = useTranslation();
  const { canAccessAdminFeatures } = useAdminAccess();
  const { guard } = useBiometricGuard();

  async function handleAdminDashboardPress() {
    if (await guard("sensitive_view")) router.push("/admin");
  }

  return (
    <>
      <SettingsItem
        icon="alert"
        title={t("account.devToolsTitle")}
        onPress={() => router.push("/settings/developer")}
      />
      <SettingsItem icon="icBug" title="Debug" onPress={() => router.push("/debug")} />
      {canAccessAdminFeatures && (
        <SettingsItem
          icon="icBell"
          title="Admin Dashboard"
          onPress={() => void handleAdminDashboardPress()}
          isLast
        />
      )}
    </>
  );
}

export function AboutGroup() {
  const { t } = useTranslation();
  const { isInternalTeam } = useInternalTeam();
  return (
    <SettingsGroup>
      <SettingsItem
        icon="icPolicy"
        title={t("account.privacyTitle")}
        onPress={open(PRIVACY_POLICY_URL)}
      />
      <SettingsItem icon="icInfo" title={t("account.termsTitle")} onPress={open(TERMS_URL)} />
      <SettingsItem
        icon="refresh"
        title={t("settings.checkForUpdate")}
        value={`v${appConfig.version}`}
        onPress={() => void handleCheckForUpdate()}
        isLast={!isInternalTeam}
      />
      {isInternalTeam && <TeamRows />}
    </SettingsGroup>
  );
}

export function SupportGroup() {
  const { t } = useTranslation("settings");
  const isClosing = useAtomValue(isClosingAccountAtom);
  const showCloseAccount = useShowCloseAccount();
  return (
    <SettingsGroup title={t("supportAndActions")}>
      <SettingsItem icon="icBug" title={t("reportProblem")} onPress={handleSendLogs} />
      <SettingsItem icon="icFaq" title={t("faq")} onPress={open(FAQ_URL)} />
      <SettingsItem
        icon="icCloseCircle"
        title={t("closeAccount")}
        value={isClosing ? t("closureInProgress") : undefined}
        onPress={showCloseAccount}
        isLast
      />
    </SettingsGroup>
  );
}
