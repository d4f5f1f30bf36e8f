import type { PickedPicture } from "./picturePicker";

/** The time limit for searching one picture, in milliseconds. */
const TIME_LIMIT_MS = 2000;

export async function readQrPicture({ uri }: PickedPicture): Promise<string | undefined> {
  const { default: decodeQR } = await import("qr/decode.js");
  const picture = await createImageBitmap(await (await fetch(uri)).blob());
  const { width, height } = picture;
  const context = new OffscreenCanvas(width, height).getContext("2d")!;
  context.drawImage(picture, 0, 0);
  const pixels = context.getImageData(0, 0, width, height);
  try {
    return decodeQR(pixels, { effort: Infinity, timeLimit: TIME_LIMIT_MS });
  } catch {
    return undefined; // `decodeQR` throws when it finds no code.
  }
}
