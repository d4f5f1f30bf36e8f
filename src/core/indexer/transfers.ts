import {
  infiniteQueryOptions,
  useInfiniteQuery,
  useQueryClient,
  type QueryKey,
} from "@tanstack/react-query";
import { useMemo } from "react";
import { execute, graphql, type Connection } from "./client";

/** One token transfer, as the indexer reports it. */
export interface AssetTransfer {
  id: string;
  /** In base units of the token. */
  amount: string;
  fromAddress: string | null;
  toAddress: string | null;
  tokenAddress: string;
  /**
   * The kind of owner: "USER", "LUCKYDRAW_VAULT", "VEVOZAVO" (the card), or null for an external
   * address.
   */
  fromZorviAddressOwnerType: string | null;
  toZorviAddressOwnerType: string | null;
  transactionHash: string;
  blockNumber: string | number;
  blockTimestamp: string;
  assetType: string;
  networkId: string;
  logIndex: string | number;
  /**
   * The operations that the transfer was part of, in any letter case: see
   * `getTransactionFlagContext`.
   */
  flags: string[] | null;
}

export const assetTransferFields = `
  id
  amount
  fromAddress
  toAddress
  tokenAddress
  fromZorviAddressOwnerType
  toZorviAddressOwnerType
  transactionHash
  blockNumber
  blockTimestamp
  assetType
  networkId
  logIndex
  flags
`;

export interface PageInfo {
  hasNextPage: boolean;
  hasPreviousPage: boolean;
  startCursor: string | null;
  endCursor: string | null;
}

export interface TransactionsPage {
  transactions: AssetTransfer[];
  pageInfo: PageInfo;
  totalCount: number;
}

export const AssetTransfersOrderBy = {
  BlockNumberDesc: "BLOCK_NUMBER_DESC",
  BlockTimestampDesc: "BLOCK_TIMESTAMP_DESC",
} as const;
export type AssetTransfersOrderBy =
  (typeof AssetTransfersOrderBy)[keyof typeof AssetTransfersOrderBy];

export const DEFAULT_PAGE_SIZE = 20;
/** Block numbers of different chains are not comparable, so a multi-chain list is ordered by time. */
export const DEFAULT_ORDER_BY: AssetTransfersOrderBy[] = [AssetTransfersOrderBy.BlockNumberDesc];

export interface AssetTransfersConnection extends Connection<AssetTransfer> {
  pageInfo: PageInfo;
  totalCount: number;
}

interface Reply {
  assetTransfers?: AssetTransfersConnection | null;
}

interface PageVariables {
  first: number;
  after?: string | undefined;
  orderBy: AssetTransfersOrderBy[];
}

const pageVariables = "$first: Int!, $after: Cursor, $orderBy: [AssetTransfersOrderBy!]";

/** The query for one page of transfers that match all filters. */
const pageOf = (...filters: string[]) => `
  assetTransfers(
    first: $first
    after: $after
    orderBy: $orderBy
    filter: { and: [${filters.join(" ")}] }
  ) {
    nodes { ${assetTransferFields} }
    pageInfo {
      hasNextPage
      hasPreviousPage
      startCursor
      endCursor
    }
    totalCount
  }
`;

/** A filter that matches the sender or the receiver. */
const eitherSide = (condition: string) =>
  `{ or: [{ fromAddress: { ${condition} } }, { toAddress: { ${condition} } }] }`;
const amongTokens = "{ tokenAddress: { in: $tokenAddresses } }";

export const GetWalletTransactionsDocument = graphql<
  Reply,
  PageVariables & { walletAddress: string }
>(`
  query GetWalletTransactions($walletAddress: String!, ${pageVariables}) {
    ${pageOf(eitherSide("equalTo: $walletAddress"))}
  }
`);

export const GetWalletTransactionsWithFilterDocument = graphql<
  Reply,
  PageVariables & { walletAddress: string; tokenAddresses: string[] }
>(`
  query GetWalletTransactionsWithFilter(
    $walletAddress: String!
    $tokenAddresses: [String!]!
    ${pageVariables}
  ) {
    ${pageOf(eitherSide("equalTo: $walletAddress"), amongTokens)}
  }
`);

export const GetWalletTransactionsBetweenDocument = graphql<
  Reply,
  PageVariables & { walletAddress: string; otherAddress: string; tokenAddresses: string[] }
>(`
  query GetWalletTransactionsBetween(
    $walletAddress: String!
    $otherAddress: String!
    $tokenAddresses: [String!]!
    ${pageVariables}
  ) {
    ${pageOf(
      eitherSide("equalTo: $walletAddress"),
      eitherSide("equalTo: $otherAddress"),
      amongTokens,
    )}
  }
`);

export const GetWalletTransactionsMultiAddressDocument = graphql<
  Reply,
  PageVariables & { walletAddresses: string[]; tokenAddresses: string[] }
>(`
  query GetWalletTransactionsMultiAddress(
    $walletAddresses: [String!]!
    $tokenAddresses: [String!]!
    ${pageVariables}
  ) {
    ${pageOf(eitherSide("in: $walletAddresses"), amongTokens)}
  }
`);

export function transformTransactionsResponse(
  connection: AssetTransfersConnection | null | undefined,
): TransactionsPage {
  const {
    hasNextPage = false,
    hasPreviousPage = false,
    startCursor,
    endCursor,
  } = connection?.pageInfo ?? {};
  return {
    transactions: (connection?.nodes ?? []).filter((transfer) => transfer !== null),
    pageInfo: {
      hasNextPage,
      hasPreviousPage,
      startCursor: startCursor || null,
      endCursor: endCursor || null,
    },
    totalCount: connection?.totalCount ?? 0,
  };
}

const isListed = ({ transactionHash, networkId, amount }: AssetTransfer) =>
  // A broken record must not take the whole account's page with it.
  Boolean(transactionHash && networkId) &&
  // Anybody can have a token report such a transfer between any two addresses.
  Number(amount) !== 0;

/** Every entry under `all` holds pages of `TransactionsPage`. */
export const walletKeys = {
  all: ["wallet"],
  transactions: (address: string) => ["wallet", "transactions", address],
  transactionsWithOrder: (address: string, orderBy: AssetTransfersOrderBy[]) => [
    ...walletKeys.transactions(address),
    orderBy,
  ],
  transactionsWithFilter: (
    address: string,
    orderBy: AssetTransfersOrderBy[],
    tokenAddresses: string[],
  ) => [...walletKeys.transactions(address), orderBy, tokenAddresses],
};

export interface WalletTransactionsOptions {
  /** The indexer compares exactly: pass Base addresses in lower case and Solana addresses unchanged. */
  walletAddress?: string | undefined;
  /** Several addresses in one list, which needs `tokenAddresses` too. */
  walletAddresses?: string[] | undefined;
  tokenAddresses?: string[] | undefined;
  /** Only transfers between the one wallet and this address, which needs `tokenAddresses` too. */
  otherAddress?: string | undefined;
  pageSize?: number | undefined;
  orderBy?: AssetTransfersOrderBy[] | undefined;
  enabled?: boolean | undefined;
}

export function walletTransactionsQuery({
  walletAddress = "",
  walletAddresses = [],
  tokenAddresses = [],
  otherAddress,
  pageSize = DEFAULT_PAGE_SIZE,
  orderBy = DEFAULT_ORDER_BY,
  enabled = true,
}: WalletTransactionsOptions) {
  const several = walletAddresses.length > 0;
  const filtered = tokenAddresses.length > 0;
  const address = walletAddress || walletAddresses[0] || "";

  const queryKey: QueryKey = several
    ? ["wallet", "transactions-multi", walletAddresses, orderBy, tokenAddresses]
    : filtered
      ? walletKeys
          .transactionsWithFilter(address, orderBy, tokenAddresses)
          .concat(otherAddress ?? [])
      : walletKeys.transactionsWithOrder(address, orderBy);

  function fetchPage(after: string | undefined): Promise<Reply> {
    const variables = { first: pageSize, after, orderBy };
    if (several && filtered) {
      return execute(GetWalletTransactionsMultiAddressDocument, {
        ...variables,
        walletAddresses,
        tokenAddresses,
      });
    }
    if (!walletAddress) return Promise.resolve({});
    if (filtered && otherAddress) {
      return execute(GetWalletTransactionsBetweenDocument, {
        ...variables,
        walletAddress,
        otherAddress,
        tokenAddresses,
      });
    }
    return filtered
      ? execute(GetWalletTransactionsWithFilterDocument, {
          ...variables,
          walletAddress,
          tokenAddresses,
        })
      : execute(GetWalletTransactionsDocument, { ...variables, walletAddress });
  }

  return infiniteQueryOptions({
    queryKey,
    queryFn: async ({ pageParam }) => {
      const page = transformTransactionsResponse((await fetchPage(pageParam)).assetTransfers);
      return { ...page, transactions: page.transactions.filter(isListed) };
    },
    initialPageParam: undefined as string | undefined,
    getNextPageParam: ({ pageInfo }: TransactionsPage) =>
      pageInfo.hasNextPage ? pageInfo.endCursor : null,
    enabled: enabled && Boolean(address),
    staleTime: 300_000,
    gcTime: 600_000,
  });
}

/** A wallet's history, newest first, page by page. */
export const useWalletTransactions = (options: WalletTransactionsOptions) =>
  useInfiniteQuery(walletTransactionsQuery(options));

/** Like `useWalletTransactions`, with all loaded pages flattened into one list. */
export function useWalletTransactionsFlat(options: WalletTransactionsOptions) {
  const query = useWalletTransactions(options);
  const pages = query.data?.pages;
  const transactions = useMemo(
    () => (pages ?? []).flatMap((loaded) => loaded.transactions),
    [pages],
  );
  return { ...query, transactions };
}

export function useInvalidateWalletQueries() {
  const client = useQueryClient();
  return useMemo(
    () => ({
      /** Invalidates the lists of this one address, not the multi-address lists. */
      invalidateTransactions: (address: string) =>
        client.invalidateQueries({ queryKey: walletKeys.transactions(address) }),
      invalidateAll: () => client.invalidateQueries({ queryKey: walletKeys.all }),
    }),
    [client],
  );
}
