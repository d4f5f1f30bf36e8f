import { readFile } from "node:fs/promises";
import { fileURLToPath } from "node:url";

export { blobFromBase64 } from "./blob.web";

export const blobFromFile = async (uri: string): Promise<Blob> =>
  new Blob([await readFile(fileURLToPath(uri))]);
