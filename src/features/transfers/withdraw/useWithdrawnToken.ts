import { useWalletAddresses } from "@/wallet/addresses";
import { useMultiChainBalance } from "@/wallet/balances/multiChainBalance";
import type { ChainId } from "@/wallet/chains";
import { findToken, useTokenSupported } from "@/wallet/tokens/registry";

/** The token to withdraw and the user's balance of it, which is "--" while unknown. */
export function useWithdrawnToken(chainId: ChainId, symbol: string) {
  const { tokenRegistry } = useTokenSupported(chainId);
  const addresses = useWalletAddresses();
  const owner = addresses.getAddressForChain(chainId);
  const token = findToken(tokenRegistry, chainId, { symbol });
  const { data } = useMultiChainBalance(token?.address, owner, { chainId });

  const hasNoAccount = !owner && !addresses.isLoading;
  return {
    address: token?.address,
    decimals: token?.decimals,
    balance: data?.formattedBalance ?? (token === null || hasNoAccount ? "0" : "--"),
    priceUsd: data?.priceUsd ?? undefined,
  };
}
