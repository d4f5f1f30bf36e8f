import { useEffect } from "react";
import { preloadRoute } from "@/device/preloadRoute";
import { usePortfolio } from "@/wallet/balances/portfolio";

/** Asks for home's code and balances before the tabs are drawn, so that the waits overlap. */
export function HomePreloader() {
  usePortfolio();
  useEffect(() => preloadRoute("/home"), []);
  return null;
}
