import type { BottomSheetOptions } from "@/ui/modal/modalStack";

/** A sheet without a handle that is at least this high, and grows with its content. */
export const sheetOfHeight = (height: `${number}%`): BottomSheetOptions => ({
  snapPoints: [height],
  initialSnapIndex: 0,
  enablePanDownToClose: true,
  enableDynamicSizing: true,
  showHandle: false,
});
