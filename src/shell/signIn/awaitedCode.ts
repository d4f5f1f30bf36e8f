import { sessionStore } from "@/core/installation";
import { SecureStoreKey } from "@/core/storageKeys";

/*
 * Android ends the app on phones with little memory while its user reads the mail. The code page must open
 * again then, because a code fits only the request for which it was sent.
 */

interface AwaitedCode {
  email: string;
  otpId: string;
}

const key = SecureStoreKey.AwaitedCode;
/** Milliseconds for which a code is worth typing. */
const lifetime = 10 * 60_000;

const ignore = () => {
  // Without the record, the user asks for another code.
};

export const rememberCode = (code: AwaitedCode) =>
  sessionStore.setItem(key, JSON.stringify({ ...code, sentAt: Date.now() })).catch(ignore);

export const forgetCode = () => sessionStore.removeItem(key).catch(ignore);

export async function awaitedCode(): Promise<AwaitedCode | undefined> {
  try {
    const text = await sessionStore.getItem(key);
    if (!text) return undefined;
    const { email, otpId, sentAt } = JSON.parse(text) as AwaitedCode & { sentAt: number };
    return Math.abs(Date.now() - sentAt) < lifetime ? { email, otpId } : undefined;
  } catch {
    return undefined;
  }
}
