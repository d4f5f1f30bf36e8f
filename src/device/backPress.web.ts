let listeners: (() => void)[] = [];

function handleEscape(event: KeyboardEvent) {
  // During Chinese input, Escape cancels the composition and must not close anything.
  if (event.key === "Escape" && !event.isComposing) listeners.at(-1)?.();
}

/** In the browser, the Escape key acts as the back button. */
export function onBackPress(listener: () => void): () => void {
  if (listeners.length === 0) document.addEventListener("keydown", handleEscape);
  listeners = [...listeners, listener];
  return () => {
    listeners = listeners.filter((other) => other !== listener);
    if (listeners.length === 0) document.removeEventListener("keydown", handleEscape);
  };
}
