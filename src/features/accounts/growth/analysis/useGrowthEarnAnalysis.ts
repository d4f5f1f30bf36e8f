import { useMemo, useState } from "react";
import { useWalletAddresses } from "@/wallet/addresses";
import type { GrowthAccount } from "../../growthAccounts";
import { useGrowthVaultBalance, useGrowthVaultHistory, useUserPositionHistory } from "../queries";
import { analyse, stableNow, YEAR_SECONDS, type RangeMode } from "./series";

export function useGrowthEarnAnalysis(account: GrowthAccount, mode: RangeMode = "total") {
  const { evmAddress = "" } = useWalletAddresses();
  const { vaultAddress } = account;
  const now = stableNow();
  const start = now - 2 * YEAR_SECONDS;

  const balance = useGrowthVaultBalance(account);
  const vault = useLastData(useGrowthVaultHistory(vaultAddress, "DAY", start, now));
  const position = useLastData(
    useUserPositionHistory(vaultAddress, evmAddress, "DAY", start, now, { gate: balance }),
  );

  const data = useMemo(
    () => analyse(position.data, vault.data, mode, { start, now }),
    [position.data, vault.data, mode, start, now],
  );
  return {
    data,
    isLoading: vault.isLoading || balance.isLoading || position.isLoading,
    hasChartData: (position.data?.dataPoints.length ?? 0) > 0,
  };
}

/**
 * The window moves every five minutes, and each window is a new query. This keeps the previous
 * window's data until the new one has loaded. Unlike `keepPreviousData`, it also outlasts a failure.
 */
function useLastData<Data>(query: { data: Data | undefined; isLoading: boolean }) {
  const [last, setLast] = useState(query.data);
  if (query.data !== undefined && query.data !== last) setLast(query.data);
  const data = query.data ?? last;
  return { data, isLoading: query.isLoading && data === undefined };
}
