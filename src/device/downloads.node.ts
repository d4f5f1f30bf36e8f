import type { Download, ShareFileOptions } from "./downloads";

export { canShareFiles, deleteDownloads, downloadFile, saveTextFile } from "./downloads.web";

export async function shareFile(_file: Download, _options: ShareFileOptions) {}
