import { useQuery } from "@tanstack/react-query";
import { lookupTimes } from "../lookups";
import { execute, graphql, type Connection, type GraphQLDocument } from "./client";
import { assetTransferFields, type AssetTransfer } from "./transfers";

/** The burn of a CCTP move to another chain. Amounts are in base units. */
export interface CctpBurn {
  id: string;
  amount: string;
  burnToken: string;
  depositor: string;
  destinationCaller: string | null;
  destinationDomain: number;
  destinationTokenMessenger: string | null;
  mintRecipient: string;
  maxFee: string | null;
  minFinalityThreshold: number | null;
  transactionHash: string;
  networkId: string;
  blockTimestamp: string;
}

/** The mint that completes such a move. */
export interface CctpClaim {
  id: string;
  amount: string;
  mintToken: string;
  mintRecipient: string;
  sender: string | null;
  sourceDomain: number;
  feeCollected: string | null;
  transactionHash: string;
  networkId: string;
  blockTimestamp: string;
}

/** A swap. */
export interface Exchange {
  id: string;
  fromAmount: string;
  /** This and `toToken` are null for a chain's own coin, which has no address. */
  fromToken: string | null;
  fromOwner: string;
  toAmount: string;
  toToken: string | null;
  toOwner: string;
  /** The name of the venue. */
  swapSource: string;
  transactionHash: string;
  networkId: string;
  blockTimestamp: string;
}

interface TransactionVariables {
  txHash: string;
  networkId: string;
}

const ofTransaction =
  "{ and: [{ transactionHash: { equalTo: $txHash } }, { networkId: { equalTo: $networkId } }] }";

export const GetCctpBurnByTxHashDocument = graphql<
  { cctpBurns?: Connection<CctpBurn> | null },
  TransactionVariables
>(`
  query GetCctpBurnByTxHash($txHash: String!, $networkId: String!) {
    cctpBurns(first: 1, filter: ${ofTransaction}) {
      nodes {
        id
        amount
        burnToken
        depositor
        destinationCaller
        destinationDomain
        destinationTokenMessenger
        mintRecipient
        maxFee
        minFinalityThreshold
        transactionHash
        networkId
        blockTimestamp
      }
    }
  }
`);

export const GetCctpClaimByTxHashDocument = graphql<
  { cctpClaims?: Connection<CctpClaim> | null },
  TransactionVariables
>(`
  query GetCctpClaimByTxHash($txHash: String!, $networkId: String!) {
    cctpClaims(first: 1, filter: ${ofTransaction}) {
      nodes {
        id
        amount
        mintToken
        mintRecipient
        sender
        sourceDomain
        feeCollected
        transactionHash
        networkId
        blockTimestamp
      }
    }
  }
`);

const exchangeFields = `
  id
  fromAmount
  fromToken
  fromOwner
  toAmount
  toToken
  toOwner
  swapSource
  transactionHash
  networkId
  blockTimestamp
`;

interface ExchangesReply {
  exchanges?: Connection<Exchange> | null;
}

export const GetExchangeByTxHashDocument = graphql<ExchangesReply, TransactionVariables>(`
  query GetExchangeByTxHash($txHash: String!, $networkId: String!) {
    exchanges(first: 10, filter: ${ofTransaction}) {
      nodes { ${exchangeFields} }
    }
  }
`);

export const GetExchangesByTxHashesDocument = graphql<
  ExchangesReply,
  { txHashes: string[]; networkId: string }
>(`
  query GetExchangesByTxHashes($txHashes: [String!]!, $networkId: String!) {
    exchanges(
      first: 200
      filter: {
        and: [{ transactionHash: { in: $txHashes } }, { networkId: { equalTo: $networkId } }]
      }
    ) {
      nodes { ${exchangeFields} }
    }
  }
`);

export const GetAssetTransferByIdDocument = graphql<
  { assetTransfer?: AssetTransfer | null },
  { id: string }
>(`
  query GetAssetTransferById($id: String!) {
    assetTransfer(id: $id) { ${assetTransferFields} }
  }
`);

const all = ["txDetailGraphql"];
export const txDetailGraphqlKeys = {
  all,
  cctpBurn: (hash: string, networkId: string) => [...all, "cctpBurn", hash, networkId],
  cctpClaim: (hash: string, networkId: string) => [...all, "cctpClaim", hash, networkId],
  exchange: (hash: string, networkId: string) => [...all, "exchange", hash, networkId],
  assetTransfer: (id: string) => [...all, "assetTransfer", id],
};

/** The query is disabled until all variables are known. */
const useRecord = <Reply, Variables extends object>(
  queryKey: string[],
  document: GraphQLDocument<Reply, Variables>,
  variables: Variables,
  enabled: boolean,
) =>
  useQuery({
    queryKey,
    queryFn: () => execute(document, variables),
    enabled: enabled && Object.values(variables).every(Boolean),
    ...lookupTimes,
  });

export const useCctpBurnByTxHash = (txHash = "", networkId = "", enabled = true) =>
  useRecord(
    txDetailGraphqlKeys.cctpBurn(txHash, networkId),
    GetCctpBurnByTxHashDocument,
    { txHash, networkId },
    enabled,
  );

export const useCctpClaimByTxHash = (txHash = "", networkId = "", enabled = true) =>
  useRecord(
    txDetailGraphqlKeys.cctpClaim(txHash, networkId),
    GetCctpClaimByTxHashDocument,
    { txHash, networkId },
    enabled,
  );

export const useExchangeByTxHash = (txHash = "", networkId = "", enabled = true) =>
  useRecord(
    txDetailGraphqlKeys.exchange(txHash, networkId),
    GetExchangeByTxHashDocument,
    { txHash, networkId },
    enabled,
  );

export const useAssetTransferById = (id = "", enabled = true) =>
  useRecord(txDetailGraphqlKeys.assetTransfer(id), GetAssetTransferByIdDocument, { id }, enabled);
