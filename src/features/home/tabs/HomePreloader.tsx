import { useEffect } from "react";
import { preloadRoute } from "@/device/preloadRoute";
import { usePortfolio } from "@/wallet/balances/portfolio";

/** Asks for home's code and balances before the tabs are drawn, so that the waits overlap. */
export function HomePreloader() {
  usePortfolio();
  // A start passes through the entry route, and React shows nothing for 300 ms once a route suspends.
  useEffect(() => ["/", "/home"].forEach(preloadRoute), []);
  return null;
}
