import * as keyValueStore from "@/device/keyValueStore";
import * as secureStore from "@/device/secureStore";
import { createQueue } from "../async";
import { logger } from "../logger";
import { AsyncStorageKey } from "../storageKeys";
import { withRetry, type TextStore } from "../textStore";

/** Who is signed in, and with what. */
export interface UserCredential {
  accessToken: string;
  refreshToken: string;
  /** Seconds for which the access token was good when the backend gave it. */
  expiresIn: number;
  /** When the access token expires, in seconds since 1970. */
  expiresAt?: number | undefined;
  tokenType: string;
  userId: string;
  /** True when the sign-in created the account. */
  isNewUser?: boolean | undefined;
  /** The user's organisation at the key service. */
  organizationId?: string | undefined;
}

const secureKey = "zorvi.user_credentials";
/** Where earlier versions of the app kept the record, in the clear. */
const plainKey = AsyncStorageKey.UserCredentials;

const log = logger.child({ module: "tokenManager" });

function parse(text: string): UserCredential | undefined {
  try {
    const record: unknown = JSON.parse(text);
    if (record && typeof record === "object" && !Array.isArray(record)) {
      return record as UserCredential;
    }
  } catch {
    // The parser's message would quote the text, and with it a token.
  }
  log.error("Failed to load credentials from storage:", "the stored text is no record");
  return undefined;
}

/**
 * Keeps the credentials on the device. Its operations run one after another: a removal that overtook
 * the write before it would leave the tokens of a user who has signed out.
 */
export function createCredentialStore(
  secureTexts: TextStore = secureStore,
  plainTexts: TextStore = keyValueStore,
) {
  const secure = withRetry(secureTexts);
  const plain = withRetry(plainTexts);
  const inTurn = createQueue();

  const forgetOldRecord = () =>
    plain
      .removeItem(plainKey)
      .catch((error: unknown) => log.error("Failed to remove the old credentials:", error));

  async function moveOldRecord() {
    const text = await plain.getItem(plainKey);
    if (text === null) return undefined;
    const record = text ? parse(text) : undefined;
    if (record) {
      try {
        await secure.setItem(secureKey, text);
      } catch (error) {
        log.error("Failed to save credentials to storage:", error);
        return record; // The next start tries again to move it.
      }
    }
    await forgetOldRecord();
    return record;
  }

  return {
    /** Fails when the device doesn't let the record be read; the record then stays where it is. */
    load: () =>
      inTurn(async () => {
        const text = await secure.getItem(secureKey);
        if (text === null) return moveOldRecord();
        // The app may have died between writing the record here and removing the old one.
        await forgetOldRecord();
        const record = text ? parse(text) : undefined;
        if (text && !record) await secure.removeItem(secureKey);
        return record;
      }),
    save: (record: UserCredential) =>
      inTurn(() => secure.setItem(secureKey, JSON.stringify(record))),
    remove: () =>
      inTurn(async () => {
        const results = await Promise.allSettled([
          secure.removeItem(secureKey),
          plain.removeItem(plainKey),
        ]);
        for (const result of results) if (result.status === "rejected") throw result.reason;
      }),
  };
}
