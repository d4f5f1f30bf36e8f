import { useRef } from "react";
import type { SheetHandle } from "@/ui/modal/Sheet";

const closeDelay = 200;

/** Slides a sheet away and calls `onClosed` shortly after: once, however the sheet was closed. */
export function useSheetClosing(onClosed: () => void) {
  const sheet = useRef<SheetHandle>(null);
  const isClosing = useRef(false);
  const close = () => {
    if (isClosing.current) return;
    isClosing.current = true;
    sheet.current?.close();
    setTimeout(onClosed, closeDelay);
  };
  return { sheet, close };
}
