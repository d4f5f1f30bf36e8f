import type { OnProgress } from "./upload";

export async function putFile(
  url: string,
  file: Blob,
  headers: Record<string, string>,
  timeout: number,
  onProgress?: OnProgress,
) {
  const response = await fetch(url, {
    method: "PUT",
    headers,
    body: file,
    signal: AbortSignal.timeout(timeout),
  });
  onProgress?.(file.size, file.size);
  return response;
}

export const withScreenOn = <Reply>(send: () => Promise<Reply>) => send();
