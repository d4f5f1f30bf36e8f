import { router } from "expo-router";
import { useState } from "react";
import { configManager } from "@/core/config";
import { logger } from "@/core/logger";
import { systemAlert } from "@/device/systemAlert";
import { useContacts } from "@/features/earn/friends/useContacts";
import { useTranslation } from "@/i18n/i18n";
import { SettingsGroup } from "@/ui/SettingsGroup";
import { SettingsItem } from "@/ui/SettingsItem";
import { SettingsSwitch } from "@/ui/SettingsSwitch";
import { IdentityRows } from "../account/IdentityRows";
import { SettingsPage } from "../SettingsPage";
import { DevOnly } from "../tools/environment";
import { usePasskeyManagement } from "./usePasskey";

const log = logger.child({ screen: "AccountSecurity" });

function editEmail() {
  log.info("Navigate to email management");
  router.push("/settings/email-edit");
}

function PasskeyRows() {
  const { passkeyStatus, isAdding, handlePasskeyAction } = usePasskeyManagement();
  const [verifiesLogin, setVerifiesLogin] = useState(false);
  return (
    <>
      <SettingsItem
        icon="icPasskey"
        title="Passkey"
        value={isAdding ? "Adding..." : passkeyStatus}
        disabled={isAdding}
        onPress={() => void handlePasskeyAction()}
      />
      <SettingsSwitch
        icon="icFaceId"
        title="Login verification"
        value={verifiesLogin}
        onValueChange={setVerifiesLogin}
        isLast
      />
    </>
  );
}

function ContactsSwitch() {
  const { t } = useTranslation("accountSec");
  const contacts = useContacts();

  async function sync() {
    const status = await contacts.checkPermission();
    if (status === "undetermined") {
      if (!(await contacts.requestContactsPermission()))
        return log.info("Permission previously denied");
    } else if (status !== "granted") return;
    if (await contacts.syncContacts()) systemAlert("Success", "Contacts synced successfully");
    else systemAlert("Error", "Failed to sync contacts");
  }

  function toggle(value: boolean) {
    log.info("Sync contacts toggle", { value, permissionStatus: contacts.permissionStatus });
    if (value) sync().catch((error: unknown) => log.error("Error during sync process", error));
    else void contacts.disableContactsSync();
  }

  return (
    <SettingsSwitch
      icon="icSync"
      title={t("syncContactTitle")}
      value={contacts.permissionStatus === "granted"}
      onValueChange={toggle}
      isLast
    />
  );
}

/** No screen links to this one. It holds the account settings that are not released yet. */
export function AccountSecurityScreen() {
  const { t } = useTranslation("accountSec");
  const isDevelopment = configManager.isDevelopment();
  return (
    <SettingsPage title={t("accountSecTitle")}>
      <SettingsGroup>
        <IdentityRows onEmailPress={isDevelopment ? editEmail : undefined} />
      </SettingsGroup>
      <SettingsGroup title={t("authTitle")}>
        <SettingsSwitch
          icon="icEmail"
          title={t("2FATitle")}
          value={false}
          onValueChange={() => {}}
          isLast={!isDevelopment}
        />
        <DevOnly>
          <PasskeyRows />
        </DevOnly>
      </SettingsGroup>
      <SettingsGroup>
        <ContactsSwitch />
      </SettingsGroup>
    </SettingsPage>
  );
}
