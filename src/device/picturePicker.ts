import type { ImagePickerOptions } from "expo-image-picker";
import { trackPicture } from "./localPictures";

export interface PickedPicture {
  uri: string;
  mimeType?: string | undefined;
  base64?: string | null | undefined;
}

/** Lets the user pick one picture, without editing. Resolves with undefined when they cancel. */
export async function pickPicture(
  options: Pick<ImagePickerOptions, "aspect" | "base64" | "quality"> = { quality: 1, base64: true },
): Promise<PickedPicture | undefined> {
  const { launchImageLibraryAsync } = await import("expo-image-picker");
  const { assets } = await launchImageLibraryAsync({
    mediaTypes: ["images"],
    ...options,
  });
  const picture = assets?.[0];
  if (!picture?.uri) return undefined;
  trackPicture(picture.uri);
  return picture;
}

/**
 * The file extension for a picked picture. Some decoders detect the format only by the extension.
 */
export function getImagePickerAssetExtension({
  uri,
  mimeType,
}: Pick<PickedPicture, "uri" | "mimeType">): string {
  const subtype = mimeType?.split("/")[1];
  if (subtype) return subtype === "jpeg" ? "jpg" : subtype;
  return /\.([a-z\d]+)(\?|$)/i.exec(uri)?.[1] ?? "jpg";
}
