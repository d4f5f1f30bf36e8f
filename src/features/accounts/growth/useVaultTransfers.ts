import { getTransactionFlagContext } from "@/core/indexer/transferFlags";
import {
  AssetTransfersOrderBy,
  useWalletTransactions,
  type AssetTransfer,
} from "@/core/indexer/transfers";
import type { Read } from "@/core/reads";
import { useWalletAddresses } from "@/wallet/addresses";
import type { GrowthAccount } from "../growthAccounts";

/** The account's deposits and withdrawals among the wallet's newest 20 USDC transfers, ten at most. */
export function useVaultTransfers({
  vaultAddress,
  assetAddress,
}: GrowthAccount): Read<AssetTransfer[]> {
  const walletAddress = useWalletAddresses().evmAddress?.toLowerCase();
  const { data, isError, refetch } = useWalletTransactions({
    walletAddress,
    tokenAddresses: [assetAddress.toLowerCase()],
    pageSize: 20,
    orderBy: [AssetTransfersOrderBy.BlockTimestampDesc],
    enabled: !!walletAddress,
  });
  const isVault = (address: string | null) => address?.toLowerCase() === vaultAddress.toLowerCase();
  const transfers = data?.pages[0]?.transactions
    .filter((transfer) => getTransactionFlagContext(transfer, null).isMorpho)
    .filter(({ fromAddress, toAddress }) => isVault(fromAddress) || isVault(toAddress))
    .slice(0, 10);
  return { data: transfers, isError, refetch };
}
