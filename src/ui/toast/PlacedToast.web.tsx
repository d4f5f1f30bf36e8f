import { loadLater } from "../loadLater";

export const PlacedToast = loadLater(async () => (await import("./ToastFrame")).ToastFrame);
