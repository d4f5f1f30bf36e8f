export interface PickedPicture {
  uri: string;
  mimeType?: string | undefined;
  base64?: string | null | undefined;
}

/** Lets the user pick one picture, without editing. Resolves with undefined when they cancel. */
export async function pickPicture(): Promise<PickedPicture | undefined> {
  const { launchImageLibraryAsync } = await import("expo-image-picker");
  const { assets } = await launchImageLibraryAsync({
    mediaTypes: ["images"],
    quality: 1,
    base64: true,
  });
  const picture = assets?.[0];
  return picture?.uri ? picture : undefined;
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
