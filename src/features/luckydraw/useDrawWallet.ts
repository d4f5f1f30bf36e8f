import { useWalletAddresses } from "@/wallet/addresses";
import { useRefreshBalances } from "@/wallet/balances/refresh";
import { getNetworkTypeFromBackendName } from "@/wallet/chains";

/** The backend's payout needs about this long to show on the chain. */
export const PAYOUT_DELAY_MS = 3000;

/** The user's side of a draw's chain, where prizes and refunds arrive. */
export function useDrawWallet(chainType: string | null | undefined) {
  const networkType = getNetworkTypeFromBackendName(chainType) ?? "EVM";
  const address = useWalletAddresses().getAddressForNetwork(networkType);
  const refreshBalances = useRefreshBalances();
  return {
    networkType,
    address,
    /** The timer outlives the screen on purpose. */
    refreshAfterPayout: () => {
      if (address) setTimeout(() => void refreshBalances(address), PAYOUT_DELAY_MS);
    },
  };
}
