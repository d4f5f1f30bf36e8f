import type { ImagePickerOptions, ImagePickerResult } from "expo-image-picker";
import { trackPicture } from "./localPictures";

export interface PickedPicture {
  uri: string;
  mimeType?: string | undefined;
  base64?: string | null | undefined;
}

type PictureOptions = Pick<ImagePickerOptions, "allowsEditing" | "aspect" | "base64" | "quality">;

/** Lets the user pick one picture. Resolves with undefined when they cancel. */
export async function pickPicture(
  options: PictureOptions = { quality: 1, base64: true },
): Promise<PickedPicture | undefined> {
  const picker = await import("expo-image-picker");
  const result = await picker.launchImageLibraryAsync({
    mediaTypes: ["images"],
    // Otherwise an iPhone hands its photos over as HEIC, whatever `quality` says.
    preferredAssetRepresentationMode:
      picker.UIImagePickerPreferredAssetRepresentationMode.Compatible,
    ...options,
  });
  return firstPicture(result);
}

/** The same with the system's camera, after asking for the permission. */
export async function takePicture(
  options: PictureOptions,
): Promise<PickedPicture | "refused" | undefined> {
  const { launchCameraAsync, requestCameraPermissionsAsync } = await import("expo-image-picker");
  if (!(await requestCameraPermissionsAsync()).granted) return "refused";
  return firstPicture(await launchCameraAsync({ mediaTypes: ["images"], ...options }));
}

function firstPicture({ assets }: ImagePickerResult): PickedPicture | undefined {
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
