import { useQueryClient } from "@tanstack/react-query";
import { router, useNavigation } from "expo-router";
import { useState } from "react";
import { analyticsService } from "@/core/analytics/analyticsService";
import { ApiError, InvalidReply, isRefused, rawMessageOf } from "@/core/api/errors";
import { explainFailure } from "@/core/api/explainFailure";
import { logger } from "@/core/logger";
import { keepProfile, profileKeys } from "@/core/profile";
import { useMutation } from "@/core/useMutation";
import { systemAlert } from "@/device/systemAlert";
import { useTranslation } from "@/i18n/i18n";
import { useResendWait } from "@/shell/signIn/useResendWait";
import { useRouteParams } from "@/ui/useRouteParams";
import { startEmailChange, verifyEmailChange } from "./service";

const log = logger.child({ screen: "EmailVerifyOTP" });
const codeLength = 6;

export function useEmailVerification() {
  const { t } = useTranslation("auth.otp");
  const navigation = useNavigation();
  const client = useQueryClient();
  const { mutateAsync: verify } = useMutation({
    mutationFn: verifyEmailChange,
    retry: false,
    onSuccess: (_reply, request) => keepProfile(client, { email: request.email }),
  });
  const {
    otpId = "",
    email = "",
    sessionId = "",
  } = useRouteParams<{ otpId?: string; email?: string; sessionId?: string }>();
  const [challenge, setChallenge] = useState({ challengeId: otpId, sessionId });
  const [code, setCode] = useState("");
  const [isWrong, setWrong] = useState(false);
  // Also true while a new code is asked for, because a code fits only the request for which it was sent.
  const [isLoading, setLoading] = useState(false);
  const { left: secondsLeft, restart } = useResendWait(60);
  const isComplete = code.length === codeLength;

  function leave() {
    // The success alert can appear after the user has gone elsewhere.
    if (navigation.isFocused()) router.replace("/settings/email-edit");
  }

  function changeCode(text: string) {
    setCode(text);
    setWrong(false);
  }

  async function handleResend() {
    analyticsService.logUserAction("email_otp_resend_requested", { timer_remaining: secondsLeft });
    log.info("Resending OTP for email update");
    setLoading(true);
    try {
      setChallenge(await startEmailChange(email));
      restart();
      systemAlert(t("successTitle"), t("codeSent"));
    } catch (error) {
      log.error("Failed to resend OTP", error);
      if (error instanceof ApiError || error instanceof InvalidReply) {
        systemAlert(t("errorTitle"), t("resendError"));
      }
    }
    setLoading(false);
  }

  function reportFailure(error: unknown) {
    if (!(error instanceof ApiError)) {
      log.error("Error during OTP verification", error);
      const own = { title: t("errorTitle"), message: t("unexpectedError") };
      const { title, message } = explainFailure(error, own);
      return systemAlert(title, message);
    }
    log.error("OTP verification failed", error);
    if (!isRefused(error)) {
      return systemAlert(t("errorTitle"), rawMessageOf(error, t("verificationFailed")));
    }
    setWrong(true);
    setCode("");
  }

  async function handleVerifyOTP() {
    if (!isComplete || isLoading) return;
    setLoading(true);
    setWrong(false);
    log.info("Verifying OTP for email update");
    analyticsService.logUserAction("email_otp_verification_attempted", { email });
    try {
      await verify({ email, verificationCode: code, ...challenge });
      log.info("Email updated successfully");
      analyticsService.logUserAction("email_update_completed", { newEmail: email });
      systemAlert(t("successTitle"), t("updateSuccess"), [{ text: t("ok"), onPress: leave }]);
    } catch (error) {
      // The address may have changed although no reply says so, and the user signs in with it.
      if (!isRefused(error)) void client.invalidateQueries({ queryKey: profileKeys.me });
      reportFailure(error);
    }
    setLoading(false);
  }

  return {
    email,
    code,
    isComplete,
    isWrong,
    isLoading,
    secondsLeft,
    changeCode,
    handleResend,
    handleVerifyOTP,
    leave,
  };
}
