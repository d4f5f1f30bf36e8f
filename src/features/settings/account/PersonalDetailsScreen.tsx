import { useNavigation } from "expo-router";
import { useState } from "react";
import { View } from "react-native";
import { rawMessageOf } from "@/core/api/errors";
import { logger } from "@/core/logger";
import { ERROR_MESSAGES, useProfile } from "@/core/profile";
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

export function PersonalDetailsScreen() {
  const { t, i18n } = useTranslation("personal");
  const { navigateBack } = useNavigationHistory();
  const { read, updateProfileAsync, isUpdating } = useProfile();
  const { firstName, lastName, username } = read.data ?? {};
  const stored = { firstName: firstName ?? "", lastName: lastName ?? "", username: username ?? "" };
  const [edits, setEdits] = useState<Partial<PersonalDetails>>({});
  const typed = { ...stored, ...edits };
  const changed = fields.filter(({ name }) => typed[name] !== stored[name]);
  const navigation = useNavigation();

  async function handleSave() {
    const errorTitle = i18n.t("auth.otp.errorTitle");
    const body: Partial<PersonalDetails> = {};
    try {
      const details = parsePersonalDetails(typed, stored.username);
      for (const { name } of changed) body[name] = details[name];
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
            onChangeText={(text) => setEdits((before) => ({ ...before, [name]: text }))}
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
  return (
    <FormPage
      title={t("personalTitle")}
      description={t("personalSubtitle")}
      onBack={navigateBack}
      submit={{
        label: t("submitTitle"),
        isEnabled: changed.length > 0 && typed.username.trim() !== "",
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
