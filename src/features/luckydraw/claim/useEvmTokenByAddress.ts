import { getTokenIcon } from "@/i18n/tokens";
import { useEvmTokenBalance } from "@/wallet/balances/evmTokens";

/** A token on Base with its icon and what a wallet holds of it; null until that is known. */
export function useEvmTokenByAddress(address: string, walletAddress: string) {
  const holding = useEvmTokenBalance(address, walletAddress);
  return holding && { ...holding, address, icon: getTokenIcon(holding.symbol) };
}
