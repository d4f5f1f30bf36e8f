import { loadLater } from "../loadLater";

/** A sheet whose code fails to load is closed, or the screen below it would stay blocked. */
export const Sheet = loadLater(
  async () => (await import("./SheetFrame")).SheetFrame,
  ({ onClose }) => onClose(),
);
