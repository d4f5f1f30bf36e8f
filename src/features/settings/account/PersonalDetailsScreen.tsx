import { useNavigation } from "expo-router";
import { useEffect, useMemo, useState } from "react";
import { View } from "react-native";
import { rawMessageOf } from "@/core/api/errors";
import { logger } from "@/core/logger";
import { ERROR_MESSAGES, useProfile, type UserProfile } from "@/core/profile";
import { parsePersonalDetails, type PersonalDetails } from "@/features/transfers/validation";
import { useTranslation } from "@/i18n/i18n";
import { Field } from "@/ui/Field";
import { goBack } from "@/ui/goBack";
import { Input } from "@/ui/Input";
import { Loaded } from "@/ui/Loaded";
import { ThemedText } from "@/ui/ThemedText";
import { toast } from "@/ui/toast/toast";
import { toastFailure } from "@/ui/toast/toastFailure";
import { useNavigationHistory } from "@/ui/useNavigationHistory";
import { FormPage } from "../SettingsPage";

const log = logger.child({ screen: "PersonalDetails" });

const fields = [
  { name: "firstName", label: "firstnameTitle", autoComplete: "given-name" },
  { name: "lastName", label: "lastnameTitle", autoComplete: "family-name" },
  { name: "username", label: "usernameTitle", autoComplete: "off" },
] as const;

/** The same record for as long as the three names stay, so that a new avatar doesn't reset the form. */
function useStoredDetails(profile: UserProfile | undefined): PersonalDetails {
  const { firstName, lastName, username } = profile ?? {};
  return useMemo(
    () => ({ firstName: firstName ?? "", lastName: lastName ?? "", username: username ?? "" }),
    [firstName, lastName, username],
  );
}

export function PersonalDetailsScreen() {
  const { t, i18n } = useTranslation("personal");
  const { navigateBack } = useNavigationHistory();
  const { read, updateProfileAsync, isUpdating } = useProfile();
  const stored = useStoredDetails(read.data);
  const [typed, setTyped] = useState(stored);
  useEffect(() => setTyped(stored), [stored]);
  const navigation = useNavigation();

  async function handleSave() {
    const errorTitle = i18n.t("auth.otp.errorTitle");
    let body;
    try {
      body = parsePersonalDetails(typed, stored.username);
    } catch (error) {
      return toast.error(errorTitle, rawMessageOf(error, ERROR_MESSAGES.INVALID_INPUT));
    }
    try {
      log.info("Save personal details", body);
      await updateProfileAsync({ body });
      // The user may have left while the request ran.
      if (navigation.isFocused()) goBack();
      setTimeout(() => toast.celebration("Personal details updated"), 1000);
    } catch (error) {
      toastFailure(error, errorTitle, ERROR_MESSAGES.UPDATE_PROFILE_FAILED);
      log.warn("Save personal details failed", error);
    }
  }

  const form = (
    <View className="gap-4">
      {fields.map(({ name, label, autoComplete }) => (
        <Field key={name} label={t(label)}>
          <Input
            aria-label={t(label)}
            placeholder={t(label)}
            value={typed[name]}
            editable={read.data !== undefined}
            onChangeText={(text) => setTyped((before) => ({ ...before, [name]: text }))}
            autoComplete={autoComplete}
            autoCapitalize={name === "username" ? "none" : "words"}
            autoCorrect={false}
          />
          {name === "username" && (
            <ThemedText type="Body/XSM/Regular" className="text-neutral-600">
              {t("usernameHint")}
            </ThemedText>
          )}
        </Field>
      ))}
    </View>
  );
  const hasChanged = fields.some(({ name }) => typed[name] !== stored[name]);
  return (
    <FormPage
      title={t("personalTitle")}
      description={t("personalSubtitle")}
      onBack={navigateBack}
      submit={{
        label: t("submitTitle"),
        isEnabled: hasChanged && typed.username.trim() !== "",
        isLoading: isUpdating,
        onPress: handleSave,
      }}
    >
      <Loaded read={read} loading={form}>
        {() => form}
      </Loaded>
    </FormPage>
  );
}
