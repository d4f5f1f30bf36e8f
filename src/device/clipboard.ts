import { setStringAsync } from "expo-clipboard";

/** Fails when the clipboard can't be written. An empty text clears it. */
export async function copyText(text: string): Promise<void> {
  if (!(await setStringAsync(text))) throw new Error("The clipboard refused the text.");
}
