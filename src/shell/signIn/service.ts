import { fetchClient } from "@/core/api/client";
import { errorMessage } from "@/core/api/errors";
import type { ApiResult } from "@/core/api/restClient";
import type { ApiEnvelope } from "@/core/api/endpoints";
import { i18n } from "@/i18n/i18n";

interface Authentication {
  accessToken: string;
  refreshToken: string;
  expiresIn: number;
  tokenType?: string;
  userId: string;
  user?: { username?: string };
  isNewUser?: boolean;
  credentials?: { sessionToken?: string; organizationId?: string };
}

interface CodeCheck {
  email: string;
  verificationCode: string;
  otpId: string;
  sessionPublicKey: string;
}

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "POST /v2/auth/login/initiate": {
      body: { email: string };
      data: { email?: { otpId?: string } };
    };
    "POST /v2/auth/login/authenticate": { body: CodeCheck; data: Authentication };
  }
}

/** Has the backend mail a code, and gives the id by which it knows that request. */
export async function requestCode(email: string, captchaToken?: string): Promise<string> {
  const call = fetchClient.POST("/v2/auth/login/initiate", {
    body: { email },
    headers: { "X-Hcaptcha-Token": captchaToken },
  });
  const otpId = (await dataOf(call, "Failed to initiate OTP login"))?.email?.otpId;
  if (!otpId) throw new Error("Invalid response from server");
  return otpId;
}

export async function checkCode(check: CodeCheck): Promise<Authentication> {
  const call = fetchClient.POST("/v2/auth/login/authenticate", { body: check });
  const data = await dataOf(call, "Verification failed");
  if (!data) throw new Error("Invalid response from server");
  return data;
}

async function dataOf<Data>(
  call: Promise<ApiResult<ApiEnvelope<Data> | undefined>>,
  failure: string,
): Promise<Data | null | undefined> {
  const { data, error } = await call.catch(() => {
    // The platform's own words for it, such as "Failed to fetch", tell nobody what to do.
    throw new Error(i18n.t("auth.noConnection"));
  });
  if (error) throw new Error(errorMessage(error, failure));
  return data?.data;
}
