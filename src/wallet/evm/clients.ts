import type { HttpTransport, PublicClient } from "viem";
import { DRPC_API_KEY, EVM_RPC_BASE_URL } from "@/core/constants";
import { getChainConfig, isEVMChain, type ChainId } from "../chains";
import { loadEvm } from "../libraries";
import { config } from "../networkConfig";

/** The address of a chain's node: "Base Sepolia" lies under "base-sepolia". */
export function getRPCUrl(chainName: string): string {
  const slug = chainName
    .trim()
    .replace(/[\s_]+/g, "-")
    .replace(/([a-z0-9])([A-Z])/g, "$1-$2")
    .replace(/-+/g, "-")
    .toLowerCase();
  return `${EVM_RPC_BASE_URL}/${slug}/${DRPC_API_KEY}`;
}

let transport: HttpTransport | undefined;
let client: PublicClient | undefined;
const clients = new Map<ChainId, PublicClient>();

/** The way to the node of the environment's chain. */
export async function publicClientTransport(): Promise<HttpTransport> {
  const { http } = await loadEvm();
  return (transport ??= http(getRPCUrl(config.chain.name)));
}

/** Reads the environment's chain. */
export async function getPublicClient(): Promise<PublicClient> {
  const { createPublicClient } = await loadEvm();
  const way = await publicClientTransport();
  return (client ??= createPublicClient({ chain: config.chain, transport: way }));
}

export async function getPublicClientForChain(chainId: ChainId): Promise<PublicClient> {
  const chain = getChainConfig(chainId);
  if (!chain) throw new Error(`Chain config not found for ${chainId}`);
  if (!isEVMChain(chain)) throw new Error(`Chain ${chainId} is not an EVM chain`);

  const { createPublicClient, http } = await loadEvm();
  const known = clients.get(chainId);
  if (known) return known;
  const { chainDefinition } = chain;
  const made = createPublicClient({
    chain: chainDefinition,
    transport: http(getRPCUrl(chainDefinition.name)),
  });
  clients.set(chainId, made);
  return made;
}

export const clearPublicClientCache = () => clients.clear();
