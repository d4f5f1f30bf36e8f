import { router } from "expo-router";
import { memo } from "react";
import type { AssetTransfer } from "@/core/indexer/transfers";
import { Pressable } from "@/ui/Pressable";
import { CardRow, type CardRowPosition } from "./CardRow";
import { useTransferLookups } from "./useTransferLookups";
import { WalletTransactionItem } from "./WalletTransactionItem";

interface HistoryRowProps extends CardRowPosition {
  transaction: AssetTransfer;
  /** A growth vault, when the row stands in that account's history. */
  accountAddress?: string | undefined;
}

/** A transfer in a history's card; pressing it opens its detail. */
export const HistoryRow = memo(function HistoryRow({
  transaction,
  accountAddress,
  ...position
}: HistoryRowProps) {
  // The list asks for a whole page at once; a row that asked would send a request of its own.
  const lookupsOf = useTransferLookups([transaction], false);
  const openDetail = () =>
    router.push({
      pathname: "/account/tx-detail/[id]",
      params: { id: transaction.id, ...(accountAddress && { accountAddress }) },
    });
  return (
    <CardRow {...position}>
      <Pressable
        role="button"
        testID="history-row"
        onPress={openDetail}
        className="active:opacity-60"
      >
        <WalletTransactionItem
          transaction={transaction}
          accountAddress={accountAddress}
          {...lookupsOf(transaction)}
        />
      </Pressable>
    </CardRow>
  );
});
