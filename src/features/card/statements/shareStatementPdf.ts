import { rawMessageOf } from "@/core/api/errors";
import { logger } from "@/core/logger";
import { onUserGone } from "@/core/session/userState";
import { canShareFiles, deleteDownloads, downloadFile, shareFile } from "@/device/downloads";
import type { StatementDownload } from "./service";

const log = logger.child({ module: "shareStatementPdf" });

onUserGone(deleteDownloads);

const lastPartOf = (path: string) => path.split(/[/\\]/).at(-1) ?? "";

export function fileNameOf({ fileName, requestId }: StatementDownload) {
  const name = typeof fileName === "string" ? lastPartOf(fileName) : "";
  return ["", ".", ".."].includes(name) ? lastPartOf(`zorvi-statement-${requestId}.pdf`) : name;
}

/** Downloads the PDF and opens the share sheet. Tells whether the file got that far, and never throws. */
export async function shareStatementPdf(reply: StatementDownload): Promise<boolean> {
  const { downloadUrl, requestId } = reply;
  if (!downloadUrl) return false;

  let file;
  try {
    deleteDownloads();
    file = await downloadFile(downloadUrl, fileNameOf(reply));
  } catch (failure) {
    // A native download error may quote the address.
    const error = rawMessageOf(failure, "").replace(/https?:\S+/g, "[address]");
    log.warn("Failed to download statement PDF", { error, requestId });
    return false;
  }

  try {
    if (!(await canShareFiles())) {
      log.warn("Sharing API not available on this device");
      return false;
    }
    await shareFile(file, {
      mimeType: "application/pdf",
      UTI: "com.adobe.pdf",
      dialogTitle: "Save card statement",
    });
    return true;
  } catch (error) {
    log.warn("Failed to open native share sheet", error);
    return false;
  }
}
