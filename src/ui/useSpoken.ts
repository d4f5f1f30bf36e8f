import { useEffect, useRef } from "react";
import { announce } from "@/device/announce";
import { useIsInert } from "./Inert";
import { useIsCovered } from "./useIsCovered";

/**
 * Has the screen reader speak a text when it appears or changes; an empty one is silence. Nothing is
 * said beneath another screen or a sheet, where a form would call the amount that it has just sent too
 * large, until it is uncovered.
 */
export function useSpoken(text: string) {
  const isInert = useIsInert();
  const isCovered = useIsCovered() || isInert;
  const spoken = useRef("");
  useEffect(() => {
    if (isCovered || text === spoken.current) return;
    spoken.current = text;
    if (text) announce(text);
  }, [text, isCovered]);
}
