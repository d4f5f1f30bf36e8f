import { useAddressLookupBatch } from "@/core/addresses";
import { useExchangeLookupBatch } from "@/core/indexer/exchangeBatcher";
import { getTransactionFlagContext } from "@/core/indexer/transferFlags";
import type { AssetTransfer } from "@/core/indexer/transfers";
import { ChainIdToBackendName, getChainIdFromIndexerNetworkId } from "@/wallet/chains";
import { OwnerType } from "./classification";

function vaultSenderOf({ fromZorviAddressOwnerType, fromAddress, networkId }: AssetTransfer) {
  const chainId = getChainIdFromIndexerNetworkId(networkId);
  return fromZorviAddressOwnerType === OwnerType.Vault && fromAddress && chainId
    ? [{ chain: ChainIdToBackendName[chainId], address: fromAddress }]
    : [];
}

const swapOf = (transfer: AssetTransfer) =>
  getTransactionFlagContext(transfer, null).isSwap
    ? [{ networkId: transfer.networkId, txHash: transfer.transactionHash }]
    : [];

/**
 * Looks up the lucky-draw vaults that paid the transfers and the swaps that they belong to, in one
 * request of each kind per network. While not `enabled` it only reads what the cache holds.
 */
export function useTransferLookups(transfers: AssetTransfer[], enabled = true) {
  const { getResult } = useAddressLookupBatch(transfers.flatMap(vaultSenderOf), enabled);
  const { getExchange } = useExchangeLookupBatch(transfers.flatMap(swapOf), enabled);
  return (transfer: AssetTransfer) => {
    const [vault] = vaultSenderOf(transfer);
    return {
      fromAddressLookup: vault && getResult(vault.chain, vault.address),
      exchangeLookup: getExchange(transfer.networkId, transfer.transactionHash),
    };
  };
}
