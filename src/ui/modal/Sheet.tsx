/** A bottom sheet above everything else. A modal entry's `customWrapper` renders one itself. */
export { SheetFrame as Sheet } from "./SheetFrame";
