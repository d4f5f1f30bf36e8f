/** Bytes sent so far, and how many there are. */
export type OnProgress = (loaded: number, total: number) => void;

/** Puts a file to an address and gives the reply's status. Only this kind of request tells how far it is. */
export const putFile = (
  url: string,
  file: Blob,
  headers: Record<string, string>,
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
    request.send(file);
  });
