import { useCallback } from "react";
import { useWalletAddresses } from "../addresses";
import { useRefreshBalances } from "./refresh";

/** Returns a function that reloads the user's funds on both chains, for money that the backend pays. */
export function useRefreshOwnBalances() {
  const { evmAddress, solanaAddress } = useWalletAddresses();
  const refreshBalances = useRefreshBalances();
  return useCallback(() => {
    for (const owner of [evmAddress, solanaAddress]) if (owner) void refreshBalances(owner);
  }, [evmAddress, solanaAddress, refreshBalances]);
}
