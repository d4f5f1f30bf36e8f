import { useCallback, useEffect, useState } from "react";

/**
 * The seconds until another code may be asked for. They are computed from the clock, because timers
 * stop in the background.
 */
export function useResendWait(seconds: number) {
  const start = () => ({ endsAt: Date.now() + seconds * 1000, left: seconds });
  const [{ endsAt, left }, setState] = useState(start);
  const running = left > 0;

  useEffect(() => {
    if (!running) return;
    const tick = () =>
      setState({ endsAt, left: Math.max(0, Math.round((endsAt - Date.now()) / 1000)) });
    const timer = setInterval(tick, 1000);
    return () => clearInterval(timer);
  }, [running, endsAt]);

  // eslint-disable-next-line react-hooks/exhaustive-deps
  const restart = useCallback(() => setState(start()), [seconds]);
  return { left, restart };
}
