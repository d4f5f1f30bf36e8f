import { AssetTransfersOrderBy, type WalletTransactionsOptions } from "@/core/indexer/transfers";
import type { Read } from "@/core/reads";
import { useWalletAddresses } from "@/wallet/addresses";
import type { ChainId } from "@/wallet/chains";
import { findToken, useTokenSupported } from "@/wallet/tokens/registry";

/** The addresses of the user's wallet on one chain and of a token there. */
export interface HeldToken {
  wallet: string;
  token: string;
}

/**
 * Null means that the user has no wallet on the chain, or that the chain doesn't list the token. It
 * asks for no balance, because a balance that can't be read must not take its history away.
 */
export function useHeldToken(chainId: ChainId, symbol: string): Read<HeldToken | null> {
  const addresses = useWalletAddresses();
  const { tokenRegistry, isError, refetch } = useTokenSupported(chainId);
  const wallet = addresses.getAddressForChain(chainId);
  const token = findToken(tokenRegistry, chainId, { symbol });
  const held = wallet && token ? { wallet, token: token.address } : null;
  return {
    data: addresses.isConnected && token !== undefined ? held : undefined,
    isError,
    refetch,
  };
}

/** The indexer compares exactly: it keeps Base's addresses in lower case and Solana's as they are. */
const exact = (address: string) => (address.startsWith("0x") ? address.toLowerCase() : address);

/** What the history of these tokens asks for: nothing while one of them isn't known yet. */
export function historyFilterOf(
  tokens: (HeldToken | null | undefined)[],
): WalletTransactionsOptions | null | undefined {
  if (tokens.includes(undefined)) return undefined;
  const held = tokens.filter((token) => token != null);
  const [first, ...others] = held.map(({ wallet }) => exact(wallet));
  if (!first) return null;
  const tokenAddresses = held.map(({ token }) => exact(token));
  if (others.length === 0) return { walletAddress: first, tokenAddresses };
  return {
    walletAddresses: [first, ...others],
    tokenAddresses,
    // The default is by block number, which means nothing across chains.
    orderBy: [AssetTransfersOrderBy.BlockTimestampDesc],
  };
}
