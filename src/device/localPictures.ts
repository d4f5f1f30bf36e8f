import { Directory, File, Paths } from "expo-file-system";

/** The cache folders into which expo-camera and expo-image-picker write. */
const folders = ["Camera", "ImagePicker"];

/** A picture's media type, which may be empty, and its size in bytes. */
export async function readPictureInfo(uri: string): Promise<{ type: string; size: number }> {
  const { exists, type, size } = new File(uri);
  if (!exists) throw new Error("The picture can't be read");
  return { type, size };
}

/** Notes a picture for `deletePictures`. A phone needs no note, because it deletes whole folders. */
export function trackPicture(_uri: string) {}

/** Deletes the app's copies of all pictures that were taken or picked, in earlier runs too. */
export function deletePictures() {
  for (const name of folders) {
    const folder = new Directory(Paths.cache, name);
    if (folder.exists) folder.delete();
  }
}
