import { File } from "expo-file-system";

export interface FormFile {
  /** The address of a file on the device. */
  uri: string;
  name: string;
  type: string;
}

/** Adds a local file to a multipart form. */
export async function appendFile(form: FormData, field: string, { uri, name, type }: FormFile) {
  // Expo's fetch takes a part with `bytes()`; it refuses React Native's parts that only have a `uri`.
  form.append(field, { name, type, bytes: () => new File(uri).bytes() } as unknown as Blob);
}
