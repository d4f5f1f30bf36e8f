import type { Chain } from "viem";
import { APP_ENV, EVM_EXPLORER_URL, SOLANA_EXPLORER_URL, SOLANA_FEE_PAYER } from "@/core/constants";

/*
 * The chains that the app uses, and their names in other systems. Development runs on test nets,
 * preview and production on main nets, so other modules get chain ids from here.
 */

export type ChainId = "base" | "base-sepolia" | "solana" | "solana-devnet";
export type NetworkType = "EVM" | "SOLANA";
/** A chain's name in the backend's REST calls. */
export type BackendChainName = "BASE_MAINNET" | "BASE_SEPOLIA" | "SOLANA" | "SOLANA_DEVNET";
export type IndexerNetworkId = "base-mainnet" | "base-sepolia" | "solana-mainnet" | "solana-devnet";

interface CommonConfig {
  id: ChainId;
  name: string;
  isTestnet: boolean;
  backendChainName: BackendChainName;
}

export interface EvmChainConfig extends CommonConfig {
  networkType: "EVM";
  chainDefinition: Chain;
}

export interface SolanaChainConfig extends CommonConfig {
  networkType: "SOLANA";
  /** The chain's name at the RPC provider. */
  drpcName: string;
  /** The backend's account that pays for the users' transactions. */
  feePayer: { publicKey: string };
}

export type ChainConfig = EvmChainConfig | SolanaChainConfig;

type ChainTable = Record<ChainId, ChainConfig | undefined>;

/** Importing viem's definitions would put all of its chains into the startup bundle. */
const defineChain = (id: number, name: string): Chain => ({
  id,
  name,
  nativeCurrency: { name: "Ether", symbol: "ETH", decimals: 18 },
  // Each client gets its own RPC URL, which includes the API key.
  rpcUrls: { default: { http: [] } },
  blockExplorers: { default: { name: "Explorer", url: EVM_EXPLORER_URL } },
});
export const baseChain = defineChain(8453, "Base");
export const baseSepoliaChain = defineChain(84532, "Base Sepolia");

const base: EvmChainConfig = {
  id: "base",
  name: "Base",
  networkType: "EVM",
  isTestnet: false,
  backendChainName: "BASE_MAINNET",
  chainDefinition: baseChain,
};
const baseSepolia: EvmChainConfig = {
  id: "base-sepolia",
  name: "Base Sepolia",
  networkType: "EVM",
  isTestnet: true,
  backendChainName: "BASE_SEPOLIA",
  chainDefinition: baseSepoliaChain,
};
const solana: SolanaChainConfig = {
  id: "solana",
  name: "Solana",
  networkType: "SOLANA",
  isTestnet: false,
  backendChainName: "SOLANA",
  drpcName: "solana",
  feePayer: { publicKey: SOLANA_FEE_PAYER },
};
const solanaDevnet: SolanaChainConfig = {
  id: "solana-devnet",
  name: "Solana Devnet",
  networkType: "SOLANA",
  isTestnet: true,
  backendChainName: "SOLANA_DEVNET",
  drpcName: "solana-devnet",
  feePayer: { publicKey: SOLANA_FEE_PAYER },
};

const testNets: ChainTable = {
  base: undefined,
  "base-sepolia": baseSepolia,
  solana: undefined,
  "solana-devnet": solanaDevnet,
};
const mainNets: ChainTable = {
  base,
  "base-sepolia": undefined,
  solana,
  "solana-devnet": undefined,
};

export const CHAIN_CONFIGS: Record<string, ChainTable> = {
  development: testNets,
  preview: mainNets,
  production: mainNets,
};

export const ChainIdToBackendName: Record<ChainId, BackendChainName> = {
  base: "BASE_MAINNET",
  "base-sepolia": "BASE_SEPOLIA",
  solana: "SOLANA",
  "solana-devnet": "SOLANA_DEVNET",
};

/** Circle's own token on each chain, which never changes. */
export const USDC_ADDRESSES = {
  base: "0x833589fcd6edb6e08f4c7c32d4f71b54bda02913",
  "base-sepolia": "0x036CbD53842c5426634e7929541eC2318f3dCF7e",
  solana: "EPjFWdd5AufqSSqeM2qN1xzybapC8G4wEGGkZwyTDt1v",
  "solana-devnet": "4zMMC9srt5Ri5X14GAgXhaHii3GnPAEERYPJgZJDncDU",
} as const satisfies Record<ChainId, string>;

const chainsOfIndexer = new Map<string, ChainId>([
  ["base-mainnet", "base"],
  ["base-sepolia", "base-sepolia"],
  ["solana-mainnet", "solana"],
  ["solana-devnet", "solana-devnet"],
]);

/** Each chain's counterpart in the other kind of environment. */
const counterparts: Record<ChainId, ChainId> = {
  base: "base-sepolia",
  "base-sepolia": "base",
  solana: "solana-devnet",
  "solana-devnet": "solana",
};

/** Maps the indexer's and the app's network ids to backend chain names. */
export const NetworkIdMap: Partial<Record<string, BackendChainName>> = {
  "base-mainnet": "BASE_MAINNET",
  "solana-mainnet": "SOLANA",
  ...ChainIdToBackendName,
};

const configured = CHAIN_CONFIGS[APP_ENV];

export const isEVMChain = (chain: ChainConfig): chain is EvmChainConfig =>
  chain.networkType === "EVM";
export const isSolanaChain = (chain: ChainConfig): chain is SolanaChainConfig =>
  chain.networkType === "SOLANA";
export const isSolanaChainId = (chainId: string) =>
  chainId === "solana" || chainId === "solana-devnet";

export const getDefaultChainId = (): ChainId =>
  APP_ENV === "development" ? "base-sepolia" : "base";

/** Null for a chain that the environment doesn't work with. */
export const getChainConfig = (chainId: ChainId): ChainConfig | null =>
  configured?.[chainId] ?? null;

export function getDefaultChainConfig(): ChainConfig {
  const chain = getChainConfig(getDefaultChainId());
  if (!chain) throw new Error(`Default chain config not found for ${APP_ENV}`);
  return chain;
}

/** The EVM chain first, then Solana. */
export const getAvailableChains = (): ChainConfig[] =>
  Object.values(configured ?? {}).filter((chain) => chain !== undefined);
export const getAvailableEVMChains = () => getAvailableChains().filter(isEVMChain);
export const getAvailableSolanaChains = () => getAvailableChains().filter(isSolanaChain);

export const getSolanaChainId = (): ChainId => getAvailableSolanaChains()[0]?.id ?? "solana";
export const getSolanaChainConfig = () => getChainConfig(getSolanaChainId());

export function getDRPCName(chainId: ChainId): string | null {
  const chain = getChainConfig(chainId);
  if (!chain) return null;
  return isEVMChain(chain) ? chain.chainDefinition.name : chain.drpcName;
}

export const getBackendChainName = (chainId: ChainId) =>
  getChainConfig(chainId)?.backendChainName ?? null;

const findByBackendName = (name: string | null | undefined) =>
  getAvailableChains().find(({ backendChainName }) => backendChainName === name);
export const getChainIdFromBackendName = (name: string | null | undefined) =>
  findByBackendName(name)?.id ?? null;
export const getNetworkTypeFromBackendName = (name: string | null | undefined) =>
  findByBackendName(name)?.networkType ?? null;
export const getChainDisplayName = (name: string) => findByBackendName(name)?.name ?? name;

export const getChainIdFromIndexerNetworkId = (networkId: string | null | undefined) =>
  chainsOfIndexer.get(networkId?.toLowerCase() ?? "") ?? null;

/** The given chain, or its counterpart if this environment doesn't use it. */
export function resolveActiveChainId(chainId: ChainId): ChainId {
  const twin = counterparts[chainId];
  return !getChainConfig(chainId) && getChainConfig(twin) ? twin : chainId;
}

export function getBlockExplorerUrl(chainId: ChainId): string | null {
  const chain = getChainConfig(chainId);
  if (!chain) return null;
  const url = isEVMChain(chain)
    ? chain.chainDefinition.blockExplorers?.default.url
    : SOLANA_EXPLORER_URL;
  return url || null;
}

function explorerPage(chainId: ChainId, path: string) {
  const url = getBlockExplorerUrl(chainId);
  return url && `${url}${path}${chainId === "solana-devnet" ? "?cluster=devnet" : ""}`;
}

/** The explorer page of a token's contract or mint address. */
export const getBlockExplorerAddressUrl = (chainId: ChainId, address: string) =>
  explorerPage(chainId, `/${isSolanaChainId(chainId) ? "token" : "address"}/${address}`);
export const getBlockExplorerTxUrl = (chainId: ChainId, hash: string) =>
  explorerPage(chainId, `/tx/${hash}`);

/** Display names by CCTP domain id. */
export const CCTP_DOMAIN_NAMES: Partial<Record<number, string>> = {
  0: "Ethereum",
  1: "Avalanche",
  2: "Optimism",
  3: "Arbitrum",
  5: "Solana",
  6: "Base",
  7: "Polygon",
  8: "Sui",
  9: "Aptos",
  10: "Unichain",
};

export function getCctpDomainDisplayName(domain: number | null | undefined): string {
  if (domain === null || domain === undefined) return "";
  return CCTP_DOMAIN_NAMES[domain] ?? `Domain ${domain}`;
}

export function getChainIdFromCctpDomain(domain: number | null | undefined): ChainId | null {
  if (domain === 5) return "solana";
  return [0, 1, 2, 3, 6].includes(domain ?? -1) ? "base" : null;
}
