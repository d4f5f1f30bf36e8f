import { useEffect, useState } from "react";
import { View } from "react-native";
import { analyticsService } from "@/core/analytics/analyticsService";
import { useScreenTracking } from "@/core/analytics/useScreenTracking";
import { keyService } from "@/core/keys/keyService";
import { twoDigits } from "@/i18n/duration";
import { useTranslation } from "@/i18n/i18n";
import { BottomAction } from "@/ui/BottomAction";
import { Button } from "@/ui/Button";
import { CodeInput } from "@/ui/CodeInput";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { LoaderButton } from "@/ui/LoaderButton";
import { SafeArea } from "@/ui/SafeArea";
import { SpokenText } from "@/ui/SpokenText";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { useRouteParams } from "@/ui/useRouteParams";
import { useOtpLogin } from "./useOtpLogin";
import { useResendWait } from "./useResendWait";
import { useSignInCaptcha } from "./useSignInCaptcha";

/** Making a key pair blocks JavaScript, so it waits until the screen has slid in and the keyboard is up. */
const keyPairDelay = 600;

/** Asks for the six digits that were mailed. */
export function OTPAuth() {
  useScreenTracking("OTP_Verification");
  const { t } = useTranslation();
  const { email = "", otpId: firstId = "" } = useRouteParams<{
    email?: string;
    otpId?: string;
  }>();
  const [otpId, setOtpId] = useState(firstId);
  const [code, setCode] = useState("");
  const { left, restart } = useResendWait(60);
  const { getCaptchaToken, isVerifying: isAskingCaptcha } = useSignInCaptcha();
  const login = useOtpLogin();
  const { verifyOtpCode, isVerifying, resendOtp, isInitiating, clearError } = login;
  const wrong = login.isCodeRefused;
  const [judged, setJudged] = useState(wrong);
  if (judged !== wrong) {
    setJudged(wrong);
    if (wrong) setCode("");
  }

  useEffect(() => {
    const timer = setTimeout(() => keyService.prepareSessionKeyPair(), keyPairDelay);
    return () => clearTimeout(timer);
  }, []);

  const change = (text: string) => {
    setCode(text);
    clearError();
  };

  const isComplete = code.length === 6;
  // A code fits only the request for which it was sent, and it may be there before that request's reply.
  const isBusy = isVerifying || isAskingCaptcha || isInitiating;
  const submit = () => {
    if (isComplete && !isBusy) void verifyOtpCode({ email, otpId, otpCode: code });
  };

  const handleResend = async () => {
    analyticsService.logUserAction("otp_resend_requested");
    const captchaToken = await getCaptchaToken();
    if (!captchaToken) return;
    setCode("");
    const request = await resendOtp({ email, captchaToken });
    if (!request) return;
    setOtpId(request.otpId);
    restart();
  };

  return (
    <SafeArea
      className="bg-background"
      keyboardAwareScroll
      header={<NavigationHeader type="back" />}
      bottomAction={
        <BottomAction>
          <LoaderButton size="lg" disabled={!isComplete} loading={isBusy} onPress={submit}>
            <Text>{t("otp.submitTitle")}</Text>
          </LoaderButton>
        </BottomAction>
      }
    >
      <View className="gap-6 px-4 pb-6 pt-4">
        <View className="gap-2">
          <ThemedText role="heading" type="Heading/MD/Semi-bold">
            {t("otp.verifyEmailTitle")}
          </ThemedText>
          <ThemedText className="text-neutral-600">
            {t("otp.OTPSentTitle", { email: email || t("auth.otp.yourEmail") })}
          </ThemedText>
        </View>
        <View className="gap-3">
          <CodeInput
            aria-label={t("otp.verifyEmailTitle")}
            value={code}
            onChange={change}
            onSubmit={submit}
            wrong={wrong}
          />
          {/* The space is reserved so that the content below doesn't jump. */}
          <View className="min-h-5">
            {wrong && (
              <SpokenText type="Body/SM/Regular" className="text-center text-error-700">
                {t("otp.wrongOTPTitle")}
              </SpokenText>
            )}
          </View>
        </View>
        {left > 0 ? (
          <View className="min-h-11 justify-center">
            <ThemedText
              type="Body/SM/Regular"
              className="text-center tabular-nums text-neutral-600"
            >
              {`${t("otp.resendOTPTitle")} 00:${twoDigits(left)}`}
            </ThemedText>
          </View>
        ) : (
          <Button
            variant="link"
            size="none"
            className="min-h-11 self-center"
            disabled={isBusy}
            onPress={() => void handleResend()}
          >
            <Text className="text-sm">{t("otp.resendOTPTitle")}</Text>
          </Button>
        )}
      </View>
    </SafeArea>
  );
}
