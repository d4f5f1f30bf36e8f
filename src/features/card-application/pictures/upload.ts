import { readPictureInfo } from "@/device/localPictures";
import type { CardDocumentUpload } from "@/features/card/applicationRecord/model";

const MAX_PICTURE_BYTES = 20 * 1024 * 1024;

export class FileTooLarge extends Error {
  override message = "fileTooLarge";
}

export async function createFileFromUri(uri: string, baseName = "document") {
  const { type, size } = await readPictureInfo(uri);
  return { name: `${baseName}.${type?.split("/")[1] || "jpeg"}`, type: type || "image/jpeg", size };
}

/** Adds the picture's media type to an upload. Throws `FileTooLarge` for one that the backend refuses. */
export async function prepareUpload(
  upload: Omit<CardDocumentUpload, "fileType">,
): Promise<CardDocumentUpload> {
  const { type, size } = await createFileFromUri(upload.uri, upload.name);
  if (size > MAX_PICTURE_BYTES) throw new FileTooLarge();
  return { ...upload, fileType: type };
}
