import { loadLater } from "../loadLater";

/** A sheet that can't be drawn is closed, or the screen under it would stay out of reach. */
export const Sheet = loadLater(
  async () => (await import("./SheetFrame")).SheetFrame,
  ({ onClose }) => onClose(),
);
