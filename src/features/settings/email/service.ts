import { fetchClient } from "@/core/api/client";
import { InvalidReply } from "@/core/api/errors";
import { sendOnce } from "@/core/api/sendOnce";
import { unwrap, unwrapData } from "@/core/api/unwrap";
import { ERROR_MESSAGES } from "@/core/profile";

export interface EmailChallenge {
  challengeId: string;
  sessionId: string;
}

export interface Verification extends EmailChallenge {
  email: string;
  verificationCode: string;
}

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "POST /v1/auth/email/update": { body: { newEmail: string }; reply: Partial<EmailChallenge> };
    "POST /v1/auth/email/update/verify": { body: Verification; reply: unknown };
  }
}

/** Has a code mailed to the new address. */
export async function startEmailChange(newEmail: string): Promise<EmailChallenge> {
  const reply = await fetchClient.POST("/v1/auth/email/update", { body: { newEmail } });
  const { challengeId, sessionId } = unwrap(reply) ?? {};
  if (!challengeId || !sessionId) throw new InvalidReply("The reply names no challenge");
  return { challengeId, sessionId };
}

export const verifyEmailChange = (body: Verification) =>
  sendOnce({
    async send() {
      unwrap(await fetchClient.POST("/v1/auth/email/update/verify", { body }));
      return true;
    },
    async check() {
      const reply = await fetchClient.GET("/v1/users/profile/me");
      const { email } = unwrapData(reply, ERROR_MESSAGES.FETCH_PROFILE_FAILED);
      return email.toLowerCase() === body.email.toLowerCase() || null;
    },
    // No code counts twice, and the network may have sent it before, or the user, without an answer.
    checkAfterRefusal: true,
  });
