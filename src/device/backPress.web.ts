let listeners: (() => void)[] = [];

function answerEscape(event: KeyboardEvent) {
  // While Chinese is typed, Escape drops the syllables that are not yet a word.
  if (event.key === "Escape" && !event.isComposing) listeners.at(-1)?.();
}

/** In the browser the Escape key is the way back. */
export function onBackPress(listener: () => void): () => void {
  if (listeners.length === 0) document.addEventListener("keydown", answerEscape);
  listeners = [...listeners, listener];
  return () => {
    listeners = listeners.filter((other) => other !== listener);
    if (listeners.length === 0) document.removeEventListener("keydown", answerEscape);
  };
}
