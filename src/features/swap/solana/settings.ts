import { SOLANA_SWAP_API_DEVNET_URL, SOLANA_SWAP_API_URL } from "@/core/constants";
import type { ChainId } from "@/wallet/chains";

export type SolanaNetwork = "solana" | "solana-devnet";

export const SWAP_DEFAULTS = {
  slippageBps: 50,
  minSlippageBps: 1,
  maxSlippageBps: 150,
  computeUnits: 600_000,
  /** In micro-lamports. */
  computeUnitPrice: 350_000,
};

/** Two signatures and the priority fee. */
export const SWAP_BASE_FEE_LAMPORTS =
  10_000 + Math.ceil((SWAP_DEFAULTS.computeUnits * SWAP_DEFAULTS.computeUnitPrice) / 1_000_000);

export const SWAP_CONFIG_SOLANA = {
  solana: {
    cluster: "mainnet-beta",
    isDevnet: false,
    apiUrl: SOLANA_SWAP_API_URL,
    router: "routeUGWgWzqBWFcrCfv8tritsqukccJPu3q5GPP3xS",
  },
  "solana-devnet": {
    cluster: "devnet",
    isDevnet: true,
    apiUrl: SOLANA_SWAP_API_DEVNET_URL,
    router: "DRaybByLpbUL57LJARs3j8BitTxVfzBg351EaMr5UTCd",
  },
} as const satisfies Record<SolanaNetwork, object>;

export const getCluster = (network: SolanaNetwork) => SWAP_CONFIG_SOLANA[network].cluster;
export const isDevnet = (network: SolanaNetwork) => SWAP_CONFIG_SOLANA[network].isDevnet;

export const solanaNetworkOf = (chainId: ChainId): SolanaNetwork =>
  chainId === "solana" ? "solana" : "solana-devnet";
