import { fromBase64 } from "./bytes";

export const blobFromFile = async (uri: string): Promise<Blob> => (await fetch(uri)).blob();

export const blobFromBase64 = async (base64: string, type: string): Promise<Blob> =>
  new Blob([fromBase64(base64)], { type });
