import type { View } from "react-native";

const dragDistance = 10;

/** A ref callback. A browser ends a mouse drag with a click, which would press what was dragged. */
export function ignoreClickAfterDrag(view: View | null): (() => void) | undefined {
  const element = view as unknown as HTMLElement | null;
  if (!element) return undefined;
  const listeners = new AbortController();
  const options = { capture: true, signal: listeners.signal };
  let startX = 0;
  element.addEventListener("pointerdown", ({ clientX }) => (startX = clientX), options);
  element.addEventListener(
    "click",
    (event) => {
      // A click by keyboard has no position, and its `detail` is 0.
      if (event.detail > 0 && Math.abs(event.clientX - startX) > dragDistance) {
        event.stopPropagation();
      }
    },
    options,
  );
  return () => listeners.abort();
}
