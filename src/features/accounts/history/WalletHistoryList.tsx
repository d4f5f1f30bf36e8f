import { memo, type ReactNode } from "react";
import {
  useWalletTransactionsFlat,
  type AssetTransfer,
  type WalletTransactionsOptions,
} from "@/core/indexer/transfers";
import { PagedList } from "@/ui/PagedList";
import { HistoryHeading } from "./HistoryHeading";
import { HistoryRow } from "./HistoryRow";
import { NoTransactions } from "./NoTransactions";
import { useTransferLookups } from "./useTransferLookups";

interface WalletHistoryListProps {
  filter: WalletTransactionsOptions;
  /** The account's summary, which scrolls with the rows. */
  header: ReactNode;
  /** Pull to refresh runs this beside the history's own refetch. */
  refetchBalances: () => Promise<unknown>;
}

/** An account's transfers, newest first, loaded page by page. */
export function WalletHistoryList({ filter, header, refetchBalances }: WalletHistoryListProps) {
  const { transactions, ...history } = useWalletTransactionsFlat(filter);
  // `refetch` ignores `enabled`, and without its token the filter would list every token's transfers.
  const refresh = () =>
    Promise.allSettled([refetchBalances(), filter.enabled === false ? null : history.refetch()]);
  return (
    <>
      {history.data?.pages.map((page, index) => (
        <PageLookups key={index} transfers={page.transactions} />
      ))}
      <PagedList
        query={history}
        items={transactions}
        keyExtractor={idOf}
        renderItem={(transaction, index) => (
          <HistoryRow
            transaction={transaction}
            isFirst={index === 0}
            isLast={index === transactions.length - 1}
          />
        )}
        gap={0}
        header={
          <>
            {header}
            <HistoryHeading />
          </>
        }
        skeleton={<NoTransactions isLoading />}
        empty={<NoTransactions />}
        error={<NoTransactions />}
        onRefresh={refresh}
      />
    </>
  );
}

const idOf = ({ id }: AssetTransfer) => id;

/**
 * Keeps one page's lookups in the cache, where its rows read them. One observer over all pages would
 * go through every lookup again whenever any of them lands, which makes a long history stutter.
 */
const PageLookups = memo(function PageLookups({ transfers }: { transfers: AssetTransfer[] }) {
  useTransferLookups(transfers);
  return null;
});
