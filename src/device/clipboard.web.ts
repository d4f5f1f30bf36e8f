let lastCopied = "";

export const removesSecrets = false;

export async function copyText(text: string) {
  await navigator.clipboard.writeText(text);
  lastCopied = text;
}

/** A browser would ask its user first, so this is what the page itself has copied last. */
export const readText = async () => lastCopied;

/** A page can write only while it has the focus, too. */
export function onReadable(listener: () => void) {
  window.addEventListener("focus", listener);
  return () => window.removeEventListener("focus", listener);
}
