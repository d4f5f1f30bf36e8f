import { View } from "react-native";
import { useScreenTracking } from "@/core/analytics/useScreenTracking";
import { twoDigits } from "@/i18n/duration";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { CodeInput } from "@/ui/CodeInput";
import { SpokenText } from "@/ui/SpokenText";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { FormPage } from "../SettingsPage";
import { useEmailVerification } from "./useEmailVerification";

export function EmailVerifyOTPScreen() {
  useScreenTracking("Email_Verify_OTP");
  const { t } = useTranslation("auth.otp");
  const verification = useEmailVerification();
  const { email, code, isWrong, secondsLeft } = verification;

  return (
    <FormPage
      title={t("emailUpdateTitle")}
      onBack={verification.leave}
      description={
        <>
          {`${t("emailUpdateSubtitle")} `}
          <ThemedText type="Body/MD/Semi-bold">{email || t("yourEmail")}</ThemedText>
        </>
      }
      submit={{
        label: t("continue"),
        isEnabled: verification.isComplete,
        isLoading: verification.isLoading,
        onPress: verification.handleVerifyOTP,
      }}
    >
      <View className="gap-3">
        <CodeInput
          letters
          aria-label={t("emailUpdateTitle")}
          value={code}
          onChange={verification.changeCode}
          onSubmit={() => void verification.handleVerifyOTP()}
          wrong={isWrong}
        />
        <SpokenText type="Body/SM/Regular" className="min-h-5 text-center text-error-700">
          {isWrong ? t("wrongCode") : ""}
        </SpokenText>
        <View className="min-h-11 items-center justify-center">
          {secondsLeft > 0 ? (
            <ThemedText type="Body/SM/Regular" className="tabular-nums text-neutral-600">
              {t("resendCodeWithTimer", { timer: twoDigits(secondsLeft) })}
            </ThemedText>
          ) : (
            <Button
              variant="link"
              size="none"
              className="min-h-11 bg-transparent"
              disabled={verification.isLoading}
              onPress={() => void verification.handleResend()}
            >
              <Text className="text-sm">{t("resendCode")}</Text>
            </Button>
          )}
        </View>
      </View>
    </FormPage>
  );
}
