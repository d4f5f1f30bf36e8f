import type { Exchange } from "@/core/indexer/records";
import type { AssetTransfer } from "@/core/indexer/transfers";
import { useWalletAddresses } from "@/wallet/addresses";
import { useMultiChainTokenInfo } from "@/wallet/balances/tokenInfo";
import {
  getBackendChainName,
  getChainIdFromIndexerNetworkId,
  isSolanaChainId,
} from "@/wallet/chains";
import { swapSidesOf } from "./swapSides";

/** The user's wallet on the transfer's chain; empty until it has loaded. */
export function useOwnAddress(transfer: AssetTransfer | undefined) {
  const { evmAddress = "", solanaAddress = "" } = useWalletAddresses();
  const chainId = getChainIdFromIndexerNetworkId(transfer?.networkId);
  return chainId && isSolanaChainId(chainId) ? solanaAddress : evmAddress;
}

/** The token that a transfer moved and, for a swap, the other one. Each is null until it is known. */
export function useTransferTokens(
  transfer: AssetTransfer | undefined,
  exchange: Exchange | null | undefined,
) {
  const chainId = getChainIdFromIndexerNetworkId(transfer?.networkId);
  const chain = chainId && getBackendChainName(chainId);
  const other = transfer && exchange && swapSidesOf(exchange, transfer.tokenAddress).other;
  return {
    token: useMultiChainTokenInfo(transfer?.tokenAddress, chain),
    otherToken: useMultiChainTokenInfo(other?.tokenAddress, chain),
  };
}
