/** One bottom sheet over everything. A modal entry's `customWrapper` draws itself with it. */
export { SheetFrame as Sheet } from "./SheetFrame";
