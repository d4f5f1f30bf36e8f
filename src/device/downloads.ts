import { Directory, File, Paths } from "expo-file-system";
import { isAvailableAsync, shareAsync } from "expo-sharing";

export interface Download {
  uri: string;
  name: string;
}

export interface ShareFileOptions {
  mimeType: string;
  UTI: string;
  dialogTitle: string;
}

const folder = () => new Directory(Paths.cache, "downloads");

/** Fetches a file into the cache, without any header of the app. */
export async function downloadFile(url: string, name: string): Promise<Download> {
  folder().create({ intermediates: true, idempotent: true });
  // `File` encodes the name. Joined as text, "..%2F" would be decoded later and leave the folder.
  const file = await File.downloadFileAsync(url, new File(folder(), name), { idempotent: true });
  return { uri: file.uri, name };
}

/** Writes a text file into the cache, replacing an older one of that name. */
export async function saveTextFile(name: string, text: string): Promise<Download> {
  folder().create({ intermediates: true, idempotent: true });
  const file = new File(folder(), name);
  file.create({ overwrite: true });
  await file.write(text);
  return { uri: file.uri, name };
}

export function deleteDownloads() {
  if (folder().exists) folder().delete();
}

export const canShareFiles = isAvailableAsync;

export const shareFile = ({ uri }: Download, options: ShareFileOptions) => shareAsync(uri, options);
