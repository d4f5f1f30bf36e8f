export type Subject = "photo" | "selfie";

export interface Size {
  width: number;
  height: number;
}

/** The height that the buttons below the frame need. */
const controlsHeight = 144;

/** Where the document or the face belongs. On a short screen it moves up to clear the buttons. */
export function frameOf(subject: Subject, window: Size) {
  const isOval = subject === "selfie";
  const width = isOval ? 238 : window.width - 32;
  const height = isOval ? 298 : (width * 240) / 343;
  const top = Math.min(isOval ? 220 : 274, window.height - controlsHeight - height);
  return { left: (window.width - width) / 2, top, width, height, radius: isOval ? 119 : 16 };
}
