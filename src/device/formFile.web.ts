import { blobFromFile } from "./blob";
import type { FormFile } from "./formFile";

export async function appendFile(form: FormData, field: string, { uri, name, type }: FormFile) {
  const blob = await blobFromFile(uri);
  form.append(field, blob.slice(0, blob.size, type), name);
}
