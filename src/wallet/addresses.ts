import { useMemo } from "react";
import { useKeyState } from "@/core/keys/KeyServiceProvider";
import type { WalletAccount } from "@/core/keys/model";
import { getChainConfig, type ChainId, type NetworkType } from "./chains";

const ethereum = "ADDRESS_FORMAT_ETHEREUM";
const solana = "ADDRESS_FORMAT_SOLANA";

/** A wallet's account for an address format; Ethereum by default. */
export const getAccountByAddressFormat = (
  accounts: WalletAccount[],
  format = ethereum,
): WalletAccount | undefined => accounts.find(({ addressFormat }) => addressFormat === format);

export const filterAccountsByAddressFormat = (accounts: WalletAccount[], format = ethereum) =>
  accounts.filter(({ addressFormat }) => addressFormat === format);

export function groupAccountsByAddressFormat(accounts: WalletAccount[]) {
  const groups: Partial<Record<string, WalletAccount[]>> = {};
  for (const account of accounts) (groups[account.addressFormat] ??= []).push(account);
  return groups;
}

/** Where the signed-in user holds funds: the addresses of their first wallet. */
export function useWalletAddresses() {
  const { user, wallets } = useKeyState();
  const isLoading = user !== null && !wallets[0]?.accounts.length;
  return useMemo(() => {
    const accounts = wallets[0]?.accounts ?? [];
    const evmAddress = getAccountByAddressFormat(accounts)?.address;
    const solanaAddress = getAccountByAddressFormat(accounts, solana)?.address;
    const getAddressForNetwork = (network: NetworkType) =>
      network === "SOLANA" ? solanaAddress : evmAddress;
    return {
      evmAddress,
      solanaAddress,
      /** The addresses aren't known yet. Afterwards a missing one means that the user has none. */
      isLoading,
      isConnected: Boolean(evmAddress ?? solanaAddress),
      getAddressForNetwork,
      /** Undefined for a chain that the environment doesn't use. */
      getAddressForChain(chainId: ChainId) {
        const chain = getChainConfig(chainId);
        return chain ? getAddressForNetwork(chain.networkType) : undefined;
      },
    };
  }, [isLoading, wallets]);
}
