import { useQueryClient, type InfiniteData, type QueryClient } from "@tanstack/react-query";
import { useMemo } from "react";
import { useAddressLookup } from "@/core/addresses";
import {
  useAssetTransferById,
  useCctpBurnByTxHash,
  useCctpClaimByTxHash,
  useExchangeByTxHash,
} from "@/core/indexer/records";
import { walletKeys, type AssetTransfer, type TransactionsPage } from "@/core/indexer/transfers";
import type { Read } from "@/core/reads";
import { useGetLuckyDrawInfoByGroupId } from "@/features/luckydraw/queries";
import { useTranslation } from "@/i18n/i18n";
import { ChainIdToBackendName, getChainIdFromIndexerNetworkId } from "@/wallet/chains";
import { flagsOf, OwnerType } from "../history/classification";
import { useOwnAddress, useTransferTokens } from "../history/useTransferTokens";
import { buildTxDetail } from "./buildTxDetail";
import type { TxDetail } from "./model";

const findCachedTransaction = (client: QueryClient, id: string) =>
  client
    .getQueriesData<InfiniteData<TransactionsPage>>({ queryKey: walletKeys.all })
    .flatMap(([, history]) => history?.pages ?? [])
    .flatMap((page) => page.transactions)
    .find((transfer) => transfer.id === id);

function vaultAddressOf(transfer: AssetTransfer | undefined) {
  if (transfer?.fromZorviAddressOwnerType === OwnerType.Vault) return transfer.fromAddress;
  return transfer?.toZorviAddressOwnerType === OwnerType.Vault ? transfer.toAddress : null;
}

/** One transfer in full. The record exists as soon as the transfer does, and fills in as lookups land. */
export function useTxDetail(id: string, accountAddress?: string): Read<TxDetail | null> {
  const { t } = useTranslation();
  const client = useQueryClient();
  const cached = useMemo(() => findCachedTransaction(client, id), [client, id]);
  const byId = useAssetTransferById(id, !cached);
  const transfer = cached ?? byId.data?.assetTransfer ?? undefined;
  const { transactionHash: hash, networkId } = transfer ?? {};

  const chainId = getChainIdFromIndexerNetworkId(networkId);
  const viewer = { ownAddress: useOwnAddress(transfer), accountAddress };
  const flags = transfer && flagsOf(transfer, viewer);
  const { isCCTP = false, isSwap = false, isSent = false } = flags ?? {};

  const chain = chainId ? ChainIdToBackendName[chainId] : undefined;
  const vault = useAddressLookup(chain, vaultAddressOf(transfer) ?? "", Boolean(chain));
  const groupId = vault.data?.luckydraw?.groupId ?? "";
  const draw = useGetLuckyDrawInfoByGroupId(groupId, groupId !== "");
  const burns = useCctpBurnByTxHash(hash, networkId, isCCTP && isSent);
  const claims = useCctpClaimByTxHash(hash, networkId, isCCTP && !isSent);
  const exchanges = useExchangeByTxHash(hash, networkId, isSwap);
  const exchange = isSwap ? exchanges.data?.exchanges?.nodes?.[0] : undefined;
  const tokens = useTransferTokens(transfer, exchange);

  const { isError, refetch } = byId;
  if (!transfer && !byId.data) return { data: id ? undefined : null, isError, refetch };
  // A transfer on a network that the app doesn't know counts as not found.
  if (!transfer || !chainId) return { data: null, isError, refetch };
  const detail = buildTxDetail(t, {
    transfer,
    chainId,
    ...viewer,
    ...tokens,
    vaultLookup: vault.data,
    draw: draw.data,
    burn: burns.data?.cctpBurns?.nodes?.[0],
    claim: claims.data?.cctpClaims?.nodes?.[0],
    exchange,
  });
  return { data: detail, isError, refetch };
}
