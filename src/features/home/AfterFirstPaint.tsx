import { useDeferredValue, type ReactNode } from "react";

/**
 * Mounts its children in a later render that React may interrupt. All tabs mount together, so what
 * isn't in view would otherwise hold up the balances and their requests.
 */
export function AfterFirstPaint({ children }: { children: ReactNode }) {
  return useDeferredValue(true, false) ? children : null;
}
