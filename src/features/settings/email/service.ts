import { fetchClient } from "@/core/api/client";
import { InvalidReply } from "@/core/api/errors";
import { unwrap } from "@/core/api/unwrap";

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

export async function verifyEmailChange(body: Verification): Promise<void> {
  unwrap(await fetchClient.POST("/v1/auth/email/update/verify", { body }));
}
