import { useCallback, useEffect, useRef } from "react";

/** For the end of a request, which may come after the caller's screen has gone. */
export function useIsMounted() {
  const isMounted = useRef(true);
  useEffect(() => {
    isMounted.current = true;
    return () => void (isMounted.current = false);
  }, []);
  return useCallback(() => isMounted.current, []);
}
