import { queryOptions, useQueries, useQuery } from "@tanstack/react-query";
import { z } from "zod";
import { fetchClient } from "@/core/api/client";
import { InvalidReply } from "@/core/api/errors";
import { decimal } from "@/core/api/schemas";
import { unwrapOrNull } from "@/core/api/unwrap";
import { gt, lt, toBigNumber, type Decimal } from "@/i18n/format";
import { isBtcToken } from "@/i18n/tokens";
import type { BackendChainName } from "../chains";
import { isStockSymbol } from "./stocks";

/*
 * The backend's dollar price of one unit of an asset, as an exact decimal text, or null when it has
 * none.
 */

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /price/spot": {
      query: { asset: string; chain?: BackendChainName | undefined };
      data: { value: Decimal };
    };
  }
}

export type PriceMap = Record<string, string | null>;

export const priceKeys = {
  all: ["price"],
  spot: (asset: string) => [...priceKeys.all, "spot", asset],
};

/**
 * In dollars. By a price that is 100 times too low, a send would pay 100 times what was typed. By one of SOL that is
 * as much too high, a new account would seem to take more than is sent.
 */
export function isLikelyPrice(asset: string, price: Decimal) {
  if (asset === "SOL") return gt(price, 5) && lt(price, 5000);
  if (isBtcToken(asset)) return gt(price, 2000) && lt(price, 2_000_000);
  return !isStockSymbol(asset) || (gt(price, 10) && lt(price, 10_000));
}

async function requestSpotPrice(asset: string, chain?: BackendChainName): Promise<string | null> {
  const reply = unwrapOrNull(
    await fetchClient.GET("/price/spot", { params: { query: { asset, chain } } }),
    "Failed to fetch the price",
    z.object({ value: decimal.nullish() }),
  );
  if (reply?.value == null) return null;
  if (!isLikelyPrice(asset, reply.value)) throw new InvalidReply(`Unlikely price of ${asset}`);
  return toBigNumber(reply.value).toFixed();
}

/** An asset has one price, whichever chain it was asked for. */
const spotPriceQuery = (asset: string, chain?: BackendChainName) =>
  queryOptions({
    queryKey: priceKeys.spot(asset),
    async queryFn() {
      if (!asset) throw new Error("Asset required");
      return requestSpotPrice(asset, chain);
    },
    staleTime: 60_000,
    gcTime: 600_000,
    retry: 2,
    retryDelay: 1000,
  });

export const useSpotPrice = (
  asset: string | null | undefined,
  { chain, enabled = true }: { chain?: BackendChainName; enabled?: boolean } = {},
) => useQuery({ ...spotPriceQuery(asset ?? "", chain), enabled: enabled && Boolean(asset) });

/** One result for each asset, in their order. */
export const useSpotPrices = (assets: string[]) =>
  useQueries({ queries: assets.map((asset) => spotPriceQuery(asset)) });

export const createPriceMap = (
  assets: string[],
  results: { data?: string | null | undefined }[],
): PriceMap => Object.fromEntries(assets.map((asset, i) => [asset, results[i]?.data ?? null]));

/** An uncached fetch, which also gives null when it fails. */
export const fetchSpotPrice = (asset: string): Promise<string | null> =>
  requestSpotPrice(asset).catch(() => null);

const dollars = ["USDC", "USDT", "DAI", "RUSD"];
const isDollar = (symbol: string) => dollars.includes(symbol.toUpperCase());

/** The prices of tokens, by their symbols. Stablecoins are worth 1 without a request. */
export const useTokenPrices = (symbols: string[]) =>
  useQueries({
    queries: symbols.map((symbol) => ({
      ...spotPriceQuery(symbol),
      enabled: symbol !== "" && !isDollar(symbol),
    })),
    combine: (results) => ({
      /** A price is undefined until it is known. */
      prices: Object.fromEntries(
        symbols.map((symbol, i) => [symbol, isDollar(symbol) ? "1" : results[i]?.data]),
      ),
      isLoading: results.some(({ isLoading }) => isLoading),
      refetch: () =>
        Promise.all(results.filter(({ isEnabled }) => isEnabled).map(({ refetch }) => refetch())),
    }),
  });
