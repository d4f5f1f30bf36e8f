import type { Download, ShareFileOptions } from "./downloads";

const held: string[] = [];

export async function downloadFile(url: string, name: string): Promise<Download> {
  const reply = await fetch(url);
  if (!reply.ok) throw new Error(`The download failed with status ${reply.status}`);
  const uri = URL.createObjectURL(await reply.blob());
  held.push(uri);
  return { uri, name };
}

export const deleteDownloads = () => held.splice(0).forEach((uri) => URL.revokeObjectURL(uri));

export const canShareFiles = async () => true;

/** The browser saves the file where the user keeps downloads. */
export async function shareFile({ uri, name }: Download, _options: ShareFileOptions) {
  Object.assign(document.createElement("a"), { href: uri, download: name }).click();
}
