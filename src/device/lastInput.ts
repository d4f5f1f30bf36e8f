import { useLayoutEffect, useRef } from "react";
import { withoutHiddenMarks } from "./hiddenMarks";

/**
 * A phone that was busy hands over all keys and taps that have piled up in one go, and React draws only afterwards.
 * A button that is pressed right after a key would still have the handler from before it, and pay the old amount.
 */
let isDrawn = true;

/**
 * Whether a press waits for that. What it changes is drawn even later, so one more press doesn't count: it could
 * only pay what the user has just replaced.
 */
let isPressWaiting = false;

function noteInput() {
  isDrawn = false;
  queueMicrotask(() => void (isDrawn = true));
}

/** For the `onChangeText` of every text field. It also leaves out the marks that nobody sees. */
export const noteKeys = (onChangeText: ((text: string) => void) | undefined) => (text: string) => {
  noteInput();
  onChangeText?.(withoutHiddenMarks(text));
};

/** For what a press or the return key does: the callback as it is when the last key and press have been drawn. */
export function useNewest<Args extends unknown[]>(callback: (...args: Args) => void) {
  const newest = useRef(callback);
  useLayoutEffect(() => void (newest.current = callback));
  return (...args: Args) => {
    const call = () => {
      isPressWaiting = false;
      newest.current(...args);
    };
    if (isDrawn) call();
    else if (!isPressWaiting) {
      isPressWaiting = true;
      queueMicrotask(call);
    }
    noteInput();
  };
}
