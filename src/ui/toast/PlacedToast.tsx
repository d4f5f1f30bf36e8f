/** A toast at its place over the screen. */
export { ToastFrame as PlacedToast } from "./ToastFrame";
