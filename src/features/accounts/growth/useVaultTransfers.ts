import { getTransactionFlagContext } from "@/core/indexer/transferFlags";
import {
  AssetTransfersOrderBy,
  useWalletTransactionsFlat,
  type AssetTransfer,
} from "@/core/indexer/transfers";
import { useWalletAddresses } from "@/wallet/addresses";
import type { GrowthAccount } from "../growthAccounts";

/**
 * The account's newest deposits and withdrawals, ten at most, and the query for `PagedList`. They lie
 * among the wallet's other USDC transfers, whose pages are loaded until one of them has some.
 */
export function useVaultTransfers({ vaultAddress, assetAddress }: GrowthAccount) {
  const { transactions, ...query } = useWalletTransactionsFlat({
    walletAddress: useWalletAddresses().evmAddress?.toLowerCase(),
    tokenAddresses: [assetAddress.toLowerCase()],
    orderBy: [AssetTransfersOrderBy.BlockTimestampDesc],
  });
  const isVault = (address: string | null) => address?.toLowerCase() === vaultAddress.toLowerCase();
  const isOfVault = (transfer: AssetTransfer) =>
    getTransactionFlagContext(transfer, null).isMorpho &&
    (isVault(transfer.fromAddress) || isVault(transfer.toAddress));
  const transfers = transactions.filter(isOfVault).slice(0, 10);
  return { ...query, transfers, hasNextPage: query.hasNextPage && transfers.length === 0 };
}
