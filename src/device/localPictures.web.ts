import { blobFromFile } from "./blob";

const held: string[] = [];

export async function readPictureInfo(uri: string) {
  const { type, size } = await blobFromFile(uri);
  return { type, size };
}

export const trackPicture = (uri: string) => void held.push(uri);

export const deletePictures = () => held.splice(0).forEach((uri) => URL.revokeObjectURL(uri));
