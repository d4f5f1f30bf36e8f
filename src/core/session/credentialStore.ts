import * as keyValueStore from "@/device/keyValueStore";
import { createQueue } from "../async";
import { sessionStore } from "../installation";
import { logger } from "../logger";
import { AsyncStorageKey, SecureStoreKey } from "../storageKeys";
import { withRetry, type TextStore } from "../textStore";

/** The signed-in user's id and tokens. */
export interface UserCredential {
  accessToken: string;
  refreshToken: string;
  /** The access token's lifetime in seconds when it was issued. */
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

const secureKey = SecureStoreKey.UserCredentials;
/** Older app versions stored the record unencrypted under this key. */
const plainKey = AsyncStorageKey.UserCredentials;

const log = logger.child({ module: "tokenManager" });

function parse(text: string): UserCredential | undefined {
  try {
    const record: unknown = JSON.parse(text);
    if (record && typeof record === "object" && !Array.isArray(record)) {
      return record as UserCredential;
    }
  } catch {
    // The parser's message is dropped because it would quote a token.
  }
  log.error("Failed to load credentials from storage:", "the stored text is no record");
  return undefined;
}

/**
 * Stores the credentials on the device. Operations are queued, because a removal that overtook a
 * write would leave a signed-out user's tokens behind.
 */
export function createCredentialStore(
  secureTexts: TextStore = sessionStore,
  plainTexts: TextStore = keyValueStore,
) {
  const secure = withRetry(secureTexts);
  const plain = withRetry(plainTexts);
  const enqueue = createQueue();

  const removeLegacyRecord = () =>
    plain
      .removeItem(plainKey)
      .catch((error: unknown) => log.error("Failed to remove the old credentials:", error));

  async function migrateLegacyRecord() {
    const text = await plain.getItem(plainKey);
    if (text === null) return undefined;
    const record = text ? parse(text) : undefined;
    if (record) {
      try {
        await secure.setItem(secureKey, text);
      } catch (error) {
        log.error("Failed to save credentials to storage:", error);
        return record; // The next start retries the migration.
      }
    }
    await removeLegacyRecord();
    return record;
  }

  return {
    /** Rejects when storage can't be read, and leaves the record in place. */
    load: () =>
      enqueue(async () => {
        const text = await secure.getItem(secureKey);
        if (text === null) return migrateLegacyRecord();
        // The app may have been killed between writing the new record and removing the old one.
        await removeLegacyRecord();
        const record = text ? parse(text) : undefined;
        if (text && !record) await secure.removeItem(secureKey);
        return record;
      }),
    save: (record: UserCredential) =>
      enqueue(() => secure.setItem(secureKey, JSON.stringify(record))),
    remove: () =>
      enqueue(async () => {
        const results = await Promise.allSettled([
          secure.removeItem(secureKey),
          plain.removeItem(plainKey),
        ]);
        for (const result of results) if (result.status === "rejected") throw result.reason;
      }),
  };
}
