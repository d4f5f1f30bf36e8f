import type { Connection } from "@solana/web3.js";
import { abortAfter } from "@/core/async";
import { SOLANA_RPC } from "@/core/constants";
import { logger } from "@/core/logger";
import { getChainConfig, isSolanaChain, type ChainId } from "../chains";
import { loadSolana } from "../libraries";

const log = logger.child({ module: "solanaConnection" });
const requestTimeout = 20_000;

const connections = new Map<ChainId, Connection>();

export function getSolanaRpcUrl(chainId: ChainId): string {
  const chain = getChainConfig(chainId);
  if (!chain || !isSolanaChain(chain)) throw new Error(`Invalid Solana chain: ${chainId}`);
  return SOLANA_RPC;
}

/** How many requests in a row the node has refused, because it is over its limit. */
let refusals = 0;

/** @solana/web3.js has no request timeout of its own. */
const fetchWithTimeout: typeof fetch = (input, init) =>
  abortAfter(requestTimeout, async (signal) => {
    const response = await fetch(input, { ...init, signal });
    refusals = response.status === 429 ? refusals + 1 : 0;
    // The library repeats each of them four times, with which phones would keep the node over its limit.
    if (refusals > 5) throw new Error("429 Too Many Requests");
    return new Response(await response.text(), response);
  }).catch((error: unknown) => {
    // It also hangs when the thrown value is not an `Error` of its own realm.
    throw new Error(`Solana can't be reached: ${String(error)}`);
  });

export async function getSolanaConnection(chainId: ChainId = "solana"): Promise<Connection> {
  const url = getSolanaRpcUrl(chainId);
  const { Connection } = await loadSolana();
  const known = connections.get(chainId);
  if (known) return known;
  const connection = new Connection(url, { commitment: "confirmed", fetch: fetchWithTimeout });
  connections.set(chainId, connection);
  log.info("Created Solana connection", { chainId, url: url.split("?")[0] });
  return connection;
}

export const clearSolanaConnectionCache = () => connections.clear();
