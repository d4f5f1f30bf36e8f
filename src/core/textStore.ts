/** A place on the device for small texts: "@/device/secureStore" and "@/device/keyValueStore" are two. */
export interface TextStore {
  getItem(key: string): Promise<string | null>;
  setItem(key: string, text: string): Promise<void>;
  removeItem(key: string): Promise<void>;
}

const twice = <Result>(work: () => Promise<Result>) => work().catch(work);

/**
 * The same store for what must neither get lost nor stay behind. A phone's key store refuses now and
 * then, as while the phone is being unlocked, so everything is tried once more. An entry that can't be
 * removed is emptied: whoever reads it takes an empty text for none.
 */
export const withRetry = (store: TextStore): TextStore => ({
  getItem: (key) => twice(() => store.getItem(key)),
  setItem: (key, text) => twice(() => store.setItem(key, text)),
  removeItem: (key) => twice(() => store.removeItem(key)).catch(() => store.setItem(key, "")),
});
