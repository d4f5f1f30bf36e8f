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
