import * as keyValueStore from "@/device/keyValueStore";
import * as secureStore from "@/device/secureStore";
import { logger } from "../logger";
import { AsyncStorageKey } from "../storageKeys";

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

export interface TextStore {
  getItem(key: string): Promise<string | null>;
  setItem(key: string, text: string): Promise<void>;
  removeItem(key: string): Promise<void>;
}

const secureKey = "zorvi.user_credentials";
/** Where earlier versions of the app kept the record, in the clear. */
const plainKey = AsyncStorageKey.UserCredentials;

const log = logger.child({ module: "tokenManager" });

/** The device's key store refuses now and then, as while the phone is being unlocked. */
const twice = <T>(work: () => Promise<T>) => work().catch(work);

/** An emptied text is as good as none, for a store that won't let go of an entry. */
const forget = (store: TextStore, key: string) =>
  twice(() => store.removeItem(key)).catch(() => store.setItem(key, ""));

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
  secure: TextStore = secureStore,
  plain: TextStore = keyValueStore,
) {
  let last: Promise<unknown> = Promise.resolve();
  function inTurn<T>(work: () => Promise<T>): Promise<T> {
    const run = last.then(work);
    last = run.catch(() => {});
    return run;
  }

  const forgetOldRecord = () =>
    forget(plain, plainKey).catch((error: unknown) =>
      log.error("Failed to remove the old credentials:", error),
    );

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
        const text = await twice(() => secure.getItem(secureKey));
        if (text === null) return moveOldRecord();
        // The app may have died between writing the record here and removing the old one.
        await forgetOldRecord();
        const record = text ? parse(text) : undefined;
        if (text && !record) await forget(secure, secureKey);
        return record;
      }),
    save: (record: UserCredential) =>
      inTurn(() => twice(() => secure.setItem(secureKey, JSON.stringify(record)))),
    remove: () =>
      inTurn(async () => {
        const results = await Promise.allSettled([
          forget(secure, secureKey),
          forget(plain, plainKey),
        ]);
        for (const result of results) if (result.status === "rejected") throw result.reason;
      }),
  };
}
