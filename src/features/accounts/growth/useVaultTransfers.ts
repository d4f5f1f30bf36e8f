import { getTransactionFlagContext } from "@/core/indexer/transferFlags";
import { AssetTransfersOrderBy, useWalletTransactionsFlat } from "@/core/indexer/transfers";
import { useWalletAddresses } from "@/wallet/addresses";
import type { GrowthAccount } from "../growthAccounts";

/**
 * The account's newest deposits and withdrawals, ten at most, and the query for `PagedList`. Anybody can
 * fill a page with empty transfers, so pages are loaded until one of them has some.
 */
export function useVaultTransfers({ vaultAddress, assetAddress }: GrowthAccount) {
  const { transactions, ...query } = useWalletTransactionsFlat({
    walletAddress: useWalletAddresses().evmAddress?.toLowerCase(),
    otherAddress: vaultAddress.toLowerCase(),
    tokenAddresses: [assetAddress.toLowerCase()],
    orderBy: [AssetTransfersOrderBy.BlockTimestampDesc],
  });
  const transfers = transactions
    .filter((transfer) => getTransactionFlagContext(transfer, null).isMorpho)
    .slice(0, 10);
  return { ...query, transfers, hasNextPage: query.hasNextPage && transfers.length === 0 };
}
