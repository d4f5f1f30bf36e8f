/** An Android phone's, which only the app in front may read. Tests also copy as another app would. */
export const clipboard = { text: "", isReadable: true };

const listeners = new Set<() => void>();

export function setReadable(isReadable: boolean) {
  clipboard.isReadable = isReadable;
  if (isReadable) for (const listener of listeners) listener();
}

export const removesSecrets = false;
export const copyText = async (text: string) => void (clipboard.text = text);
export const readText = async () => (clipboard.isReadable ? clipboard.text : "");

export function onReadable(listener: () => void) {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}
