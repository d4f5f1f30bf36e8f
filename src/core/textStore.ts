/** The interface of "@/device/secureStore" and "@/device/keyValueStore". */
export interface TextStore {
  getItem(key: string): Promise<string | null>;
  setItem(key: string, text: string): Promise<void>;
  removeItem(key: string): Promise<void>;
}

const twice = <Result>(work: () => Promise<Result>) => work().catch(work);

/**
 * Retries every operation once, because a phone's key store sometimes fails, for example while it is
 * being unlocked. An entry that can't be removed is overwritten with an empty text, which readers
 * treat as missing.
 */
export const withRetry = (store: TextStore): TextStore => ({
  getItem: (key) => twice(() => store.getItem(key)),
  setItem: (key, text) => twice(() => store.setItem(key, text)),
  removeItem: (key) => twice(() => store.removeItem(key)).catch(() => store.setItem(key, "")),
});
