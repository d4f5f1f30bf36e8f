import { memo, type ReactNode } from "react";
import { useWalletTransactionsFlat, type AssetTransfer } from "@/core/indexer/transfers";
import type { Read } from "@/core/reads";
import { PagedList } from "@/ui/PagedList";
import { historyFilterOf, type HeldToken } from "./historyFilter";
import { HistoryHeading } from "./HistoryHeading";
import { HistoryRow } from "./HistoryRow";
import { NoTransactions } from "./NoTransactions";
import { useTransferLookups } from "./useTransferLookups";

interface WalletHistoryListProps {
  tokens: Read<HeldToken | null>[];
  /** The account's summary, which scrolls with the rows. */
  header: ReactNode;
  /** Pull to refresh runs this beside the history's own refetch. */
  refetchBalances: () => Promise<unknown>;
}

/** An account's transfers, newest first, loaded page by page. */
export function WalletHistoryList({ tokens, header, refetchBalances }: WalletHistoryListProps) {
  const filter = historyFilterOf(tokens.map(({ data }) => data));
  const { transactions, ...history } = useWalletTransactionsFlat(filter ?? { enabled: false });
  // `refetch` ignores `enabled`, and without a filter it would list every token's transfers.
  const query = filter
    ? history
    : {
        data: filter,
        isLoading: false,
        isError: tokens.some(({ isError }) => isError),
        refetch: () => Promise.all(tokens.map(({ refetch }) => refetch())),
      };
  const refresh = () => Promise.allSettled([refetchBalances(), query.refetch()]);
  return (
    <>
      {history.data?.pages.map((page, index) => (
        <PageLookups key={index} transfers={page.transactions} />
      ))}
      <PagedList
        query={query}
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
