import { useIsFocused } from "expo-router";
import { Suspense, use, useEffect, useRef, type ReactNode } from "react";

const forever = new Promise<never>(() => {});

function Pause({ isPaused, children }: { isPaused: boolean; children: ReactNode }) {
  if (isPaused) use(forever);
  return children;
}

/**
 * Keeps its children from rendering while another screen covers theirs. The browser gives a covered
 * screen no size: FlashList would measure every row as 0 high, mount them all and load every page.
 */
export function PausedWhileCovered({ children }: { children: ReactNode }) {
  const isFocused = useIsFocused();
  const scrolled = useRef<EventTarget>(null);
  // react-native-web reports a scroll once more after a delay, and while covered its position is 0.
  useEffect(() => {
    if (isFocused) scrolled.current?.dispatchEvent(new Event("scroll"));
  }, [isFocused]);
  return (
    <div
      style={{ display: "contents" }}
      onScrollCapture={({ target }) => (scrolled.current = target)}
    >
      <Suspense>
        <Pause isPaused={!isFocused}>{children}</Pause>
      </Suspense>
    </div>
  );
}
