import { blobFromBase64, blobFromFile } from "@/device/blob";
import { putFile } from "@/device/upload";
import { fetchClient } from "./api/client";
import { UPLOAD_TIMEOUT_MS } from "./constants";

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "POST /v1/files/avatar/upload/request": {
      body: { fileName: string; fileSize: number; fileType: string };
      data: UploadTicket;
    };
    "POST /v1/files/upload/confirm": {
      body: { fileId: string; fileKey: string; actualFileSize: number };
      data: { accessUrl?: string };
    };
  }
}

interface UploadTicket {
  /** Takes the file without any token: who knows this address may write to it. */
  uploadUrl: string;
  fileId: string;
  fileKey: string;
  /** Headers that the upload must bring. */
  uploadInstructions?: Record<string, unknown> | null;
}

export interface UploadProgress {
  /** In bytes. */
  loaded: number;
  total: number;
  percentage: number;
}

/** A picture; one that was picked from the device's files has a name. */
export type AvatarFile = Blob & { readonly name?: string };

const defaultType = "image/jpeg";

/** Takes a data URI, or Base64 alone. Whatever type the URI names, the blob has the given one. */
export const base64ToBlob = (dataUri: string, type = defaultType): Promise<Blob> =>
  blobFromBase64(dataUri.slice(dataUri.indexOf(",") + 1), type);

export const uriToBlob = blobFromFile;

async function store(file: Blob, ticket: UploadTicket, onProgress?: (p: UploadProgress) => void) {
  const type = file.type || defaultType;
  // A header that is set twice, in whatever letter case, arrives with both values and is refused.
  const headers = Object.fromEntries([
    ...Object.entries(ticket.uploadInstructions ?? {})
      .filter(([name]) => name.toLowerCase() !== "content-type")
      .map(([name, value]) => [name, String(value)] as const),
    ["Content-Type", type],
  ]);

  const { status, statusText } = await putFile(
    ticket.uploadUrl,
    file,
    headers,
    UPLOAD_TIMEOUT_MS,
    onProgress &&
      ((loaded, total) =>
        onProgress({ loaded, total, percentage: Math.round((loaded * 100) / total) })),
  ).catch((cause: unknown) => {
    throw new Error("Upload to S3 failed: Network error", { cause });
  });
  if (status < 200 || status > 299) throw new Error(`Upload to S3 failed: ${statusText || status}`);
}

/** Stores a picture and gives the address under which everybody sees it. */
export async function uploadAvatar(
  file: AvatarFile,
  onProgress?: (progress: UploadProgress) => void,
): Promise<string> {
  try {
    const request = await fetchClient.POST("/v1/files/avatar/upload/request", {
      body: {
        fileName: file.name ?? "avatar.jpg",
        fileSize: file.size,
        fileType: file.type || defaultType,
      },
    });
    const ticket = request.data?.data;
    if (!ticket) throw new Error("Failed to get presigned upload URL", { cause: request.error });

    await store(file, ticket, onProgress);

    const { fileId, fileKey } = ticket;
    const confirmation = await fetchClient.POST("/v1/files/upload/confirm", {
      body: { fileId, fileKey, actualFileSize: file.size },
    });
    if (!confirmation.data) {
      throw new Error("Failed to confirm upload", { cause: confirmation.error });
    }
    const accessUrl = confirmation.data.data?.accessUrl;
    if (!accessUrl) throw new Error("No access URL returned from server");
    return accessUrl;
  } catch (error) {
    console.error("Avatar upload failed:", error);
    throw error;
  }
}
