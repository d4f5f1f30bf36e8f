import { activateKeepAwakeAsync, deactivateKeepAwake } from "expo-keep-awake";

/** Receives the bytes sent so far and the total. */
export type OnProgress = (loaded: number, total: number) => void;

/**
 * Uploads a file with PUT and returns the status. Uses XMLHttpRequest, since `fetch` reports no
 * progress.
 */
export const putFile = (
  url: string,
  file: Blob,
  headers: Record<string, string>,
  timeout: number,
  onProgress?: OnProgress,
) =>
  new Promise<{ status: number; statusText: string }>((resolve, reject) => {
    const request = new XMLHttpRequest();
    request.open("PUT", url);
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
    if (onProgress) {
      request.upload.onprogress = ({ lengthComputable, loaded, total }) => {
        if (lengthComputable) onProgress(loaded, total);
      };
    }
    request.onload = () => resolve({ status: request.status, statusText: request.statusText });
    request.onerror = () => reject(new Error("Network error"));
    request.ontimeout = () => reject(new Error("Request timeout"));
    request.timeout = timeout;
    request.send(file);
  });

/**
 * Keeps the screen on while something large is sent. Phones lock after 30 seconds without a touch. Soon
 * afterwards an iPhone suspends the app, and Android 15 takes the network from it.
 */
export async function withScreenOn<Reply>(send: () => Promise<Reply>): Promise<Reply> {
  const tag = "upload";
  await activateKeepAwakeAsync(tag).catch(() => {});
  try {
    return await send();
  } finally {
    await deactivateKeepAwake(tag).catch(() => {});
  }
}
