import { fetchClient } from "@/core/api/client";
import { rawMessageOf } from "@/core/api/errors";
import { unwrap } from "@/core/api/unwrap";
import { RP_ID } from "@/core/constants";
import type { KeyService } from "@/core/keys/keyService";
import { logger } from "@/core/logger";
import { randomBytes } from "@/core/randomBytes";
import { signedInUserId } from "@/core/session/tokenManager";
import { toBase64 } from "@/device/bytes";
import { choosePasskey, createPasskey } from "@/device/passkeys";

export interface Identity {
  type: string;
  state: string;
}

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /v1/auth/identities": { reply: { identities?: Identity[] } };
    "POST /v1/auth/identities/complete": {
      body: { method: "PASSKEY"; credentials: { authenticatorId: string } };
      reply: { state?: string };
    };
  }
}

export interface PasskeyResult {
  success: boolean;
  message: string;
  error?: unknown;
  /** The chosen passkey's id in Base64. */
  credentialId?: string;
}

interface AddPasskeyRequest {
  turnkeyUserId: string;
  displayName?: string | undefined;
  httpClient: Pick<KeyService, "createAuthenticator">;
}

const log = logger.child({ service: "PasskeyService" });

export const defaultPasskeyName = "Zorvi Passkey";
export const creationCancelled = "Passkey creation cancelled";

export const passkeysOf = (reply: { identities?: Identity[] } | null | undefined) =>
  (reply?.identities ?? []).filter(({ type, state }) => type === "PASSKEY" && state === "ACTIVE");

async function createPasskeyWithWebAuthn(request: AddPasskeyRequest) {
  log.info("Starting WebAuthn passkey creation");
  if (!signedInUserId()) throw new Error("User not authenticated");

  const now = new Date();
  const { encodedChallenge, attestation } = await createPasskey({
    rpId: RP_ID,
    name: `${request.displayName || defaultPasskeyName} - ${now.toISOString()}`,
    challenge: randomBytes(32),
    userHandle: randomBytes(32),
  });
  log.info("Passkey created via system dialog", { credentialId: attestation.credentialId });

  const [authenticatorId = ""] = await request.httpClient.createAuthenticator(
    request.turnkeyUserId,
    {
      authenticatorName: `Passkey - ${now.getTime()}`,
      challenge: encodedChallenge,
      attestation,
    },
  );

  const reply = await fetchClient.POST("/v1/auth/identities/complete", {
    body: { method: "PASSKEY", credentials: { authenticatorId } },
  });
  if (unwrap(reply, "Failed to complete passkey addition")?.state !== "ACTIVE") {
    throw new Error("Passkey addition failed - passkey is not active");
  }
}

function handlePasskeyError(error: unknown): PasskeyResult {
  const message = rawMessageOf(error, "Failed to create passkey");
  if (message.includes("cancel")) {
    log.info("User cancelled passkey creation");
    return { success: false, message: creationCancelled };
  }
  log.error("Error creating passkey with WebAuthn", error);
  return { success: false, error, message };
}

/** Registers passkeys on the device, at Turnkey and at the backend. No method rejects. */
export class PasskeyService {
  private static instance: PasskeyService | undefined;

  static getInstance() {
    return (PasskeyService.instance ??= new PasskeyService());
  }

  async addPasskey(request: AddPasskeyRequest): Promise<PasskeyResult> {
    try {
      await createPasskeyWithWebAuthn(request);
      log.info("Passkey successfully added and linked to user account");
      return { success: true, message: "Passkey added successfully" };
    } catch (error) {
      return handlePasskeyError(error);
    }
  }

  async selectPasskey(challenge?: string): Promise<PasskeyResult> {
    log.info("Starting passkey selection");
    try {
      const rawId = await this.askForCredential(challenge ?? this.generateChallenge());
      if (!rawId) return { success: false, message: "No passkey was selected" };
      const message = "Passkey selected successfully";
      log.info(message);
      return { success: true, credentialId: toBase64(rawId), message };
    } catch (error) {
      const message = rawMessageOf(error, "Failed to select passkey");
      if (/cancel|abort/.test(message))
        return { success: false, message: "Passkey selection cancelled" };
      log.error("Error selecting passkey", error);
      return { success: false, error, message };
    }
  }

  async listPasskeys(): Promise<Identity[]> {
    try {
      return passkeysOf((await fetchClient.GET("/v1/auth/identities")).data);
    } catch (error) {
      log.error("Failed to list passkeys", error);
      return [];
    }
  }

  /** The backend has no call for this, so it always reports failure. */
  async removePasskey(identityId: string): Promise<boolean> {
    log.warn("Remove passkey not yet implemented", { identityId });
    return false;
  }

  generateChallenge = () => toBase64(randomBytes(32));

  private async askForCredential(challenge: string) {
    const rawId = await choosePasskey({
      challenge: new TextEncoder().encode(challenge),
      rpId: RP_ID,
      timeout: 60_000,
      userVerification: "preferred",
      allowCredentials: [],
    }).catch((error: unknown) => void log.error("Failed to get credential from navigator", error));
    if (rawId) return rawId;
    log.warn("Native credential selection not implemented for this platform");
    const { length: count } = await this.listPasskeys();
    if (count > 0) log.info("Available passkeys for selection", { count });
    return undefined;
  }
}

export const passkeyService = PasskeyService.getInstance();
