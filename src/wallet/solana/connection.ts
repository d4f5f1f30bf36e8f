import type { Connection } from "@solana/web3.js";
import { abortAfter, repeatIfLost } from "@/core/async";
import { SOLANA_RPC } from "@/core/constants";
import { logger } from "@/core/logger";
import { getChainConfig, isSolanaChain, type ChainId } from "../chains";
import { loadSolana } from "../libraries";

const log = logger.child({ module: "solanaConnection" });
const requestTimeout = 20_000;

const connections = new Map<string, Connection>();

export function getSolanaRpcUrl(chainId: ChainId): string {
  const chain = getChainConfig(chainId);
  if (!chain || !isSolanaChain(chain)) throw new Error(`Invalid Solana chain: ${chainId}`);
  return SOLANA_RPC;
}

/** @solana/web3.js has no request timeout of its own. */
const fetchWithTimeout: typeof fetch = (input, init) =>
  abortAfter(requestTimeout, async (signal) => {
    const response = await fetch(input, { ...init, signal });
    return new Response(await response.text(), response);
  }).catch((error: unknown) => {
    // It also hangs when the thrown value is not an `Error` of its own realm.
    throw new Error(`Solana can't be reached: ${String(error)}`);
  });

const fetchRepeatedly: typeof fetch = (input, init) =>
  repeatIfLost(() => fetchWithTimeout(input, init));

/**
 * Payments need each request repeated, or one that was lost or refused would end them. When the node is over its limit,
 * the library does it, four times. `isRepeated` is for requests that the caller repeats: together they would keep the
 * node over its limit.
 */
export async function getSolanaConnection(
  chainId: ChainId = "solana",
  { isRepeated = false } = {},
): Promise<Connection> {
  const url = getSolanaRpcUrl(chainId);
  const { Connection } = await loadSolana();
  const key = `${chainId} ${isRepeated}`;
  const known = connections.get(key);
  if (known) return known;
  const connection = new Connection(url, {
    commitment: "confirmed",
    fetch: isRepeated ? fetchWithTimeout : fetchRepeatedly,
    disableRetryOnRateLimit: isRepeated,
  });
  connections.set(key, connection);
  log.info("Created Solana connection", { chainId, url: url.split("?")[0] });
  return connection;
}

export const clearSolanaConnectionCache = () => connections.clear();
