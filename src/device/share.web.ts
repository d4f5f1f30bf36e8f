/** Firefox on a computer, for one, has none. */
export const hasShareSheet = "share" in navigator;
export const canShare = async () => hasShareSheet;

/** Opens the browser's share sheet with a text; false when the user closed it without sharing. */
export async function shareText(message: string, title?: string) {
  try {
    await navigator.share({ text: message, ...(title && { title }) });
    return true;
  } catch (error) {
    if (error instanceof DOMException && error.name === "AbortError") return false;
    throw error;
  }
}
