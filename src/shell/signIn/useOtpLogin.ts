import { usePathname, useRouter } from "expo-router";
import { useRef, useState } from "react";
import { analyticsService } from "@/core/analytics/analyticsService";
import { isRefused, rawMessageOf } from "@/core/api/errors";
import { keyService } from "@/core/keys/keyService";
import { logger } from "@/core/logger";
import { hideToast, toast } from "@/ui/toast/toast";
import { useIsMounted } from "@/ui/useIsMounted";
import { logoutManager } from "../logoutManager";
import { forgetCode, rememberCode } from "./awaitedCode";
import { handleLoginSuccess } from "./loginSuccess";
import { rememberNewcomer } from "./newcomer";
import { checkCode, requestCode } from "./service";

const log = logger.child({ hook: "useOtpLogin" });

interface CodeRequest {
  email: string;
  captchaToken?: string | undefined;
}

interface CodeEntry {
  email: string;
  otpId: string;
  otpCode: string;
}

/** Sign-in with a mailed code. Its functions never throw: a failure is shown and kept in `error`. */
export function useOtpLogin() {
  const router = useRouter();
  const path = usePathname();
  const [isInitiating, setIsInitiating] = useState(false);
  const [isVerifying, setIsVerifying] = useState(false);
  const [error, setError] = useState<string>();
  const [isCodeRefused, setIsCodeRefused] = useState(false);
  const initiating = useRef(false);
  const verifying = useRef(false);
  // On a slow line, a reply may come when its user has gone back, and somebody else holds the phone.
  const isMounted = useIsMounted();

  const clearError = () => {
    setError(undefined);
    setIsCodeRefused(false);
  };

  const forgetFailure = () => {
    clearError();
    hideToast();
  };

  const fail = (failure: unknown, fallback: string) => {
    const message = rawMessageOf(failure, fallback);
    setError(message);
    toast.systemError(message, "top");
    return message;
  };

  const initiateOtpLogin = async ({ email, captchaToken }: CodeRequest) => {
    if (initiating.current) {
      log.warn("A sign-in is being started already");
      return undefined;
    }
    initiating.current = true;
    setIsInitiating(true);
    forgetFailure();
    try {
      const otpId = await requestCode(email, captchaToken);
      if (!isMounted()) return undefined;
      void rememberCode({ email, otpId });
      if (path.includes("/otp-auth")) {
        analyticsService.logUserAction("start_email_auth", { from: "unified_auth_page", email });
      } else {
        router.push({ pathname: "/(auth)/otp-auth", params: { otpId, email } });
      }
      return { otpId };
    } catch (failure) {
      log.error("Failed to start the sign-in", failure);
      if (!isMounted()) return undefined;
      fail(failure, "Failed to initiate OTP login");
      return undefined;
    } finally {
      setIsInitiating(false);
      initiating.current = false;
    }
  };

  const verifyOtpCode = async ({ email, otpId, otpCode }: CodeEntry) => {
    if (verifying.current) {
      log.warn("A code is being checked already");
      return false;
    }
    verifying.current = true;
    setIsVerifying(true);
    forgetFailure();
    try {
      // A sign-out that is still running would clear the new session too.
      await logoutManager.whenIdle();
      const sessionPublicKey = await keyService.createSessionKeyPair();
      const { credentials, ...session } = await checkCode({
        email,
        verificationCode: otpCode,
        otpId,
        sessionPublicKey,
      });
      if (!isMounted()) {
        // The next sign-in will find the user known, and they would miss what newcomers get.
        if (session.isNewUser) void rememberNewcomer(session.userId);
        return false;
      }
      if (!credentials?.sessionToken) throw new Error("Backend did not return a session token");
      await storeKeySession(credentials.sessionToken);
      void forgetCode();
      // The screen stays until this call navigates away.
      void handleLoginSuccess({
        accessToken: session.accessToken,
        refreshToken: session.refreshToken,
        expiresIn: session.expiresIn,
        tokenType: session.tokenType ?? "Bearer",
        userId: session.userId,
        username: session.user?.username,
        isNewUser: session.isNewUser ?? false,
        organizationId: credentials.organizationId,
        email,
      });
      return true;
    } catch (failure) {
      log.error("Failed to check the code", failure);
      if (!isMounted()) return false;
      const message = fail(failure, "Verification failed");
      setIsCodeRefused(isRefused(failure));
      analyticsService.logAuthEvent("login", "email", { success: false, message });
      return false;
    } finally {
      setIsVerifying(false);
      verifying.current = false;
    }
  };

  return {
    isInitiating,
    isVerifying,
    error,
    /** Any other failure says nothing about the code. */
    isCodeRefused,
    initiateOtpLogin,
    verifyOtpCode,
    resendOtp: initiateOtpLogin,
    clearError,
  };
}

async function storeKeySession(token: string) {
  await keyService.clearSession().catch(() => {
    // Usually there is no key session to clear.
  });
  await keyService.storeSession(token).catch((failure: unknown) => {
    log.error("Failed to store the key session", failure);
    throw new Error("Failed to initialize wallet session");
  });
}
