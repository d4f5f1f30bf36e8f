import { useCallback, useMemo } from "react";
import { createBatcher, useLookups, type LookupQuery } from "../lookups";
import { execute } from "./client";
import { GetExchangesByTxHashesDocument, type Exchange } from "./records";

/** Solana signatures are case-sensitive; EVM hashes are not. */
export const normalizeHash = (hash: string, networkId: string) =>
  networkId.toLowerCase().startsWith("solana") ? hash : hash.toLowerCase();

const createNetworkBatcher = (networkId: string) =>
  createBatcher<string, Exchange>({
    size: 100,
    keyOf: (hash) => normalizeHash(hash, networkId),
    async ask(hashes) {
      const { exchanges } = await execute(GetExchangesByTxHashesDocument, {
        txHashes: hashes.map((hash) => normalizeHash(hash, networkId)),
        networkId,
      });
      const found = new Map<string, Exchange>();
      for (const exchange of exchanges?.nodes ?? []) {
        if (!exchange?.transactionHash) continue;
        found.set(normalizeHash(exchange.transactionHash, networkId), { ...exchange, networkId });
      }
      return found;
    },
  });

const batchers = new Map<string, ReturnType<typeof createNetworkBatcher>>();

/** The swap that a transaction made, or null. Lookups in the same tick share a request. */
export function loadExchange(hash: string, networkId: string): Promise<Exchange | null> {
  const load = batchers.get(networkId) ?? createNetworkBatcher(networkId);
  batchers.set(networkId, load);
  return load(hash);
}

export const exchangeLookupKeys = {
  all: ["exchangeLookup"],
  single: (networkId: string, hash: string) => [
    ...exchangeLookupKeys.all,
    "single",
    networkId,
    normalizeHash(hash, networkId),
  ],
};

export interface ExchangeLookup {
  networkId: string;
  txHash: string;
}

const exchangeQuery = (
  { networkId, txHash }: ExchangeLookup,
  enabled: boolean,
): LookupQuery<Exchange> => ({
  queryKey: exchangeLookupKeys.single(networkId, txHash),
  queryFn: () => loadExchange(txHash, networkId),
  enabled: enabled && Boolean(networkId && txHash),
});

const mapKey = (networkId: string, hash: string) =>
  `${networkId}:${normalizeHash(hash, networkId)}`;

/** Looks up the swaps of a list's rows. */
export function useExchangeLookupBatch(lookups: ExchangeLookup[], enabled = true) {
  const { found, ...state } = useLookups(lookups.map((lookup) => exchangeQuery(lookup, enabled)));
  const resultMap = useMemo(
    () =>
      new Map(
        found.map((exchange) => [mapKey(exchange.networkId, exchange.transactionHash), exchange]),
      ),
    [found],
  );
  const getExchange = useCallback(
    (networkId: string, hash: string) => resultMap.get(mapKey(networkId, hash)),
    [resultMap],
  );
  return { resultMap, getExchange, ...state };
}
