import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useCallback, useMemo } from "react";
import { z } from "zod";
import { fetchClient } from "./api/client";
import { unwrapOrNull } from "./api/unwrap";
import { logger } from "./logger";
import { createBatcher, lookupTimes, useLookups, type LookupQuery } from "./lookups";

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "POST /wallets/address/lookup": {
      body: { lookups: AddressLookup[] };
      data: { results?: AddressLookupResult[] | null };
    };
  }
}

export interface AddressLookup {
  /** The backend's name of the chain. */
  chain?: string | undefined;
  address: string;
}

/** What the backend knows about an address. */
export interface AddressLookupResult {
  chain: string;
  address: string;
  normalizedAddress: string;
  type: string;
  /** The user who owns the wallet. */
  user?: { username: string; avatarUrl: string } | null | undefined;
  /** The draw that owns this vault. `isCreator` is true when the signed-in user created it. */
  luckydraw?: { groupId: string; shareCode: string; isCreator: boolean } | null | undefined;
}

const lookupSchema = z.object({
  results: z.array(z.object({ address: z.string(), normalizedAddress: z.string() })).nullish(),
});

const log = logger.child({ service: "AddressLookupService" });

const pick = ({ user, luckydraw, ...result }: AddressLookupResult): AddressLookupResult => ({
  chain: result.chain,
  address: result.address,
  normalizedAddress: result.normalizedAddress,
  type: result.type,
  ...(user && { user: { username: user.username, avatarUrl: user.avatarUrl } }),
  ...(luckydraw && {
    luckydraw: {
      groupId: luckydraw.groupId,
      shareCode: luckydraw.shareCode,
      isCreator: luckydraw.isCreator,
    },
  }),
});

export const addressLookupService = {
  /** Results come in any order. An address that the backend doesn't know has no result. */
  async lookupAddresses(lookups: AddressLookup[]): Promise<AddressLookupResult[]> {
    if (lookups.length === 0) return [];
    try {
      const body = { lookups: lookups.map(({ chain, address }) => ({ chain, address })) };
      const reply = await fetchClient.POST("/wallets/address/lookup", { body });
      const missing = "Invalid response from address lookup";
      const results = unwrapOrNull(reply, { missing }, lookupSchema)?.results;
      if (!results) log.warn("No results returned from address lookup", { lookups });
      return (results ?? []).map(pick);
    } catch (error) {
      log.error("Failed to lookup addresses", { error, lookups });
      throw error;
    }
  },

  async lookupAddress(chain: string | undefined, address: string) {
    const [result = null] = await addressLookupService.lookupAddresses([{ chain, address }]);
    return result;
  },
};

const keyOf = ({ chain = "", address }: AddressLookup) => `${chain}:${address.toLowerCase()}`;

/** Looks up one address; null if it is unknown. Lookups in the same tick share a request. */
export const loadAddress = createBatcher<AddressLookup, AddressLookupResult>({
  size: 50,
  keyOf,
  ask: async (lookups) =>
    new Map(
      (await addressLookupService.lookupAddresses(lookups)).map((result) => [
        keyOf(result),
        result,
      ]),
    ),
});

export const addressLookupKeys = {
  all: ["addressLookup"],
  single: (chain: string | undefined, address: string) => [
    ...addressLookupKeys.all,
    "single",
    chain,
    address.toLowerCase(),
  ],
};

const addressQuery = (
  lookup: AddressLookup,
  enabled: boolean,
): LookupQuery<AddressLookupResult> => ({
  queryKey: addressLookupKeys.single(lookup.chain, lookup.address),
  queryFn: () => loadAddress(lookup),
  enabled: enabled && Boolean(lookup.address),
});

export const useAddressLookup = (chain: string | undefined, address = "", enabled = true) =>
  useQuery({ ...addressQuery({ chain, address }, enabled), ...lookupTimes });

/** Looks up the addresses of a list's rows. */
export function useAddressLookupBatch(lookups: AddressLookup[], enabled = true) {
  const { found: data, ...state } = useLookups(
    lookups.map((lookup) => addressQuery(lookup, enabled)),
  );
  const resultMap = useMemo(
    () =>
      new Map(
        data.map((result) => [
          keyOf({ chain: result.chain, address: result.normalizedAddress }),
          result,
        ]),
      ),
    [data],
  );
  const getResult = useCallback(
    (chain: string | undefined, address: string) => resultMap.get(keyOf({ chain, address })),
    [resultMap],
  );
  return { data, resultMap, getResult, ...state };
}

export function useAddressLookupCache() {
  const client = useQueryClient();
  return useMemo(
    () => ({
      getFromCache: (chain: string | undefined, address: string) =>
        client.getQueryData<AddressLookupResult | null>(addressLookupKeys.single(chain, address)) ??
        undefined,
      setInCache: (result: AddressLookupResult) =>
        void client.setQueryData(addressLookupKeys.single(result.chain, result.address), result),
    }),
    [client],
  );
}

export function useInvalidateAddressLookupQueries() {
  const client = useQueryClient();
  return useMemo(
    () => ({
      invalidateSingle: (chain: string | undefined, address: string) =>
        client.invalidateQueries({ queryKey: addressLookupKeys.single(chain, address) }),
      invalidateAll: () => client.invalidateQueries({ queryKey: addressLookupKeys.all }),
    }),
    [client],
  );
}
