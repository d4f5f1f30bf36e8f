export interface PickedPicture {
  uri: string;
  mimeType?: string | undefined;
  base64?: string | null | undefined;
}

/** Lets the user choose one picture, as it is; undefined when they choose none. */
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

/** How the file name of a picked picture should end: some readers go by that alone. */
export function getImagePickerAssetExtension({
  uri,
  mimeType,
}: Pick<PickedPicture, "uri" | "mimeType">): string {
  const subtype = mimeType?.split("/")[1];
  if (subtype) return subtype === "jpeg" ? "jpg" : subtype;
  return /\.([a-z\d]+)(\?|$)/i.exec(uri)?.[1] ?? "jpg";
}
