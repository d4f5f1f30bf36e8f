import { useEffect, useState } from "react";
import { goBack } from "./goBack";
import { useIsMounted } from "./useIsMounted";
import { useWhenInFront } from "./useWhenInFront";

/** Resolves at the end of the last announced work: has its screen gone by then? */
let isAbandoned: Promise<boolean> | undefined;

/**
 * For a screen that opens a page to wait for its work, and replaces or closes that page at the end. Back, pressed
 * right before the page is drawn, takes this screen away instead. A page that is opened after this call then
 * closes itself at the end.
 */
export function useAnnounceWork() {
  const isMounted = useIsMounted();
  return (work: Promise<unknown>) => {
    const isGone = () => !isMounted();
    isAbandoned = work.then(isGone, isGone);
  };
}

/** For the page that waits. */
export function useClosesWhenAbandoned() {
  const [abandoned] = useState(() => isAbandoned);
  const whenInFront = useWhenInFront();
  useEffect(() => {
    // A page of other work, which announces nothing, must not close by this one's end.
    isAbandoned = undefined;
    void abandoned?.then((isGone) => isGone && whenInFront(goBack));
  }, [abandoned, whenInFront]);
}
