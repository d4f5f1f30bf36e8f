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
  /** A presigned URL: anyone who has it can upload, without a token. */
  uploadUrl: string;
  fileId: string;
  fileKey: string;
  /** Headers that the upload request must carry. */
  uploadInstructions?: Record<string, unknown> | null;
}

export interface UploadProgress {
  /** In bytes. */
  loaded: number;
  total: number;
  percentage: number;
}

/** An image. It has a name if it was picked from the device's files. */
export type AvatarFile = Blob & { readonly name?: string };

const defaultType = "image/jpeg";

/** Accepts a data URI or bare Base64. The blob gets `type`, whatever the URI says. */
export const base64ToBlob = (dataUri: string, type = defaultType): Promise<Blob> =>
  blobFromBase64(dataUri.slice(dataUri.indexOf(",") + 1), type);

export const uriToBlob = blobFromFile;

async function store(file: Blob, ticket: UploadTicket, onProgress?: (p: UploadProgress) => void) {
  const type = file.type || defaultType;
  // S3 rejects a Content-Type that is set twice, even in different letter case.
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

/** Uploads a picture and returns its public URL. */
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
