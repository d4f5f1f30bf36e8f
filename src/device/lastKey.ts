/**
 * A phone that was busy hands over all keys and taps that have piled up in one go, and React draws only afterwards.
 * A button that is pressed right after a key would still have the handler from before it, and pay the old amount.
 */
let isDrawn = true;

/** For the `onChangeText` of every field that a button reads. */
export const noteKeys = (onChangeText: ((text: string) => void) | undefined) => (text: string) => {
  isDrawn = false;
  queueMicrotask(() => void (isDrawn = true));
  onChangeText?.(text);
};

/** Calls back at once, or when React has drawn what the last key has changed. */
export function afterLastKey(callback: () => void) {
  if (isDrawn) callback();
  else queueMicrotask(callback);
}
