import { SANDBOX } from "./sandbox";

/** A browser has no secure storage, so only sandbox builds may keep secrets in it. */
export const getItem = async (key: string) => (SANDBOX ? localStorage.getItem(key) : null);

export async function setItem(key: string, value: string) {
  if (!SANDBOX) throw new Error("This browser has no secure store.");
  localStorage.setItem(key, value);
}

export const removeItem = async (key: string) => localStorage.removeItem(key);
