import type { PickedPicture } from "./picturePicker";

/** Milliseconds for a picture in which no code is found at once. */
const patience = 2000;

export async function readQrPicture({ uri }: PickedPicture): Promise<string | undefined> {
  const { default: decodeQR } = await import("qr/decode.js");
  const picture = await createImageBitmap(await (await fetch(uri)).blob());
  const { width, height } = picture;
  const context = new OffscreenCanvas(width, height).getContext("2d")!;
  context.drawImage(picture, 0, 0);
  const pixels = context.getImageData(0, 0, width, height);
  try {
    return decodeQR(pixels, { effort: Infinity, timeLimit: patience });
  } catch {
    return undefined; // It throws where it finds none.
  }
}
