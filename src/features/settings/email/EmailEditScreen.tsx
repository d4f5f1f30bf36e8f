import { router, useNavigation } from "expo-router";
import { useState } from "react";
import { analyticsService } from "@/core/analytics/analyticsService";
import { useScreenTracking } from "@/core/analytics/useScreenTracking";
import { ApiError } from "@/core/api/errors";
import { explainFailure } from "@/core/api/explainFailure";
import { logger } from "@/core/logger";
import { useProfile } from "@/core/profile";
import { systemAlert } from "@/device/systemAlert";
import { useTranslation } from "@/i18n/i18n";
import { EmailInput } from "@/ui/EmailInput";
import { Field } from "@/ui/Field";
import { FormPage } from "../SettingsPage";
import { startEmailChange } from "./service";

const log = logger.child({ screen: "EmailEdit" });

function reportFailure(error: unknown) {
  log.error("Failed to initiate email update", error);
  const problem =
    error instanceof ApiError ? "Failed to update email" : "An unexpected error occurred";
  const own = { title: "Error", message: `${problem}. Please try again.` };
  const { title, message } = explainFailure(error, own);
  systemAlert(title, message);
}

export function EmailEditScreen() {
  useScreenTracking("Email_Edit");
  const { t } = useTranslation("accountEmail");
  const navigation = useNavigation();
  const currentEmail = useProfile().profile?.email;
  const [newEmail, setNewEmail] = useState("");
  const [isValid, setValid] = useState(false);
  const [isSaving, setSaving] = useState(false);
  const canSave = isValid && newEmail !== currentEmail;

  async function handleSave() {
    if (!canSave || isSaving) return;
    setSaving(true);
    log.info("Initiating email update");
    analyticsService.logUserAction("email_update_initiated", { newEmail });
    try {
      const { challengeId, sessionId } = await startEmailChange(newEmail);
      log.info("Email update initiated successfully");
      if (!navigation.isFocused()) return;
      router.push({
        pathname: "/settings/email-verify-otp",
        params: { otpId: challengeId, email: newEmail, sessionId },
      });
    } catch (error) {
      reportFailure(error);
    } finally {
      setSaving(false);
    }
  }

  return (
    <FormPage
      title={t("EmailTitle")}
      description={t("EmailDesc")}
      submit={{
        label: t("submitTitle"),
        isEnabled: canSave,
        isLoading: isSaving,
        onPress: handleSave,
      }}
    >
      <Field label={t("EmailTitle")}>
        <EmailInput
          initialValue={currentEmail}
          placeholder="Add email"
          disabled={isSaving}
          onEmailChange={setNewEmail}
          onValidationChange={setValid}
          onSubmit={() => void handleSave()}
        />
      </Field>
    </FormPage>
  );
}
