import { File, Paths } from "expo-file-system";

/** Keeps a PNG picture among the user's photos; false when the user doesn't allow that. */
export async function savePicture(base64: string, name: string): Promise<boolean> {
  // The newer interface reads the picture back, which the right to add photos doesn't include.
  const { requestPermissionsAsync, saveToLibraryAsync } = await import("expo-media-library/legacy");
  const { granted } = await requestPermissionsAsync(true);
  if (!granted) return false;
  const file = new File(Paths.cache, name);
  file.write(base64, { encoding: "base64" });
  try {
    await saveToLibraryAsync(file.uri);
  } finally {
    file.delete();
  }
  return true;
}
