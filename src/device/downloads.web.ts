import type { Download, ShareFileOptions } from "./downloads";

const held: string[] = [];

function hold(content: Blob, name: string): Download {
  const uri = URL.createObjectURL(content);
  held.push(uri);
  return { uri, name };
}

export const saveTextFile = async (name: string, text: string) =>
  hold(new Blob([text], { type: "text/plain" }), name);

export async function downloadFile(url: string, name: string): Promise<Download> {
  const reply = await fetch(url);
  if (!reply.ok) throw new Error(`The download failed with status ${reply.status}`);
  return hold(await reply.blob(), name);
}

export const deleteDownloads = () => held.splice(0).forEach((uri) => URL.revokeObjectURL(uri));

export const canShareFiles = async () => true;

/** The browser saves the file where the user keeps downloads. */
export async function shareFile({ uri, name }: Download, _options: ShareFileOptions) {
  Object.assign(document.createElement("a"), { href: uri, download: name }).click();
}
