/** The toast's frame. The browser variant loads it lazily. */
export { ToastFrame as PlacedToast } from "./ToastFrame";
