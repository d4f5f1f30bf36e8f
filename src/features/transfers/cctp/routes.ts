import {
  ATTESTATION_TESTNET_URL,
  ATTESTATION_URL,
  SOLANA_CLAIM_ALT_ADDRESS,
} from "@/core/constants";
import { USDC_ADDRESSES } from "@/wallet/chains";

/*
 * Circle's CCTP moves USDC by burning it on one chain and minting it on the other. These are its
 * contracts and programs on Base and Solana.
 */

export type CctpChain = "base" | "solana";
type EvmNetwork = "base" | "base-sepolia";
export type SolanaNetwork = "solana" | "solana-devnet";

export type CctpDirection =
  "base->solana" | "solana->base" | "base-sepolia->solana-devnet" | "solana-devnet->base-sepolia";

export interface CctpRoute {
  direction: CctpDirection;
  sourceChain: CctpChain;
  destinationChain: CctpChain;
  sourceDomain: number;
  destinationDomain: number;
  evmNetwork: EvmNetwork;
  solanaNetwork: SolanaNetwork;
}

/** Circle's domain ids. */
const domains = { solana: 5, base: 6 };

export const getCctpDomain = (chain: string): number | undefined =>
  Object.hasOwn(domains, chain) ? domains[chain as CctpChain] : undefined;

const describe = (
  direction: CctpDirection,
  sourceChain: CctpChain,
  isTestnet: boolean,
): CctpRoute => {
  const destinationChain = sourceChain === "base" ? "solana" : "base";
  return {
    direction,
    sourceChain,
    destinationChain,
    sourceDomain: domains[sourceChain],
    destinationDomain: domains[destinationChain],
    evmNetwork: isTestnet ? "base-sepolia" : "base",
    solanaNetwork: isTestnet ? "solana-devnet" : "solana",
  };
};

const routes = [
  describe("base->solana", "base", false),
  describe("solana->base", "solana", false),
  describe("base-sepolia->solana-devnet", "base", true),
  describe("solana-devnet->base-sepolia", "solana", true),
];

export const resolveCctpRoute = (direction: string): CctpRoute | undefined =>
  routes.find((route) => route.direction === direction);

export const CCTP_CONFIG_EVM = {
  base: {
    usdcAddress: USDC_ADDRESSES.base,
    tokenMessengerAddress: "0x28b5a0e9C621a5BadaA536219b3a228C8168cf5d",
    messageTransmitterAddress: "0x81D40F21F12A8F0E3252Bccb954D722d4c464B64",
  },
  "base-sepolia": {
    usdcAddress: USDC_ADDRESSES["base-sepolia"],
    tokenMessengerAddress: "0x8FE6B999Dc680CcFDD5Bf7EB0974218be2542DAA",
    messageTransmitterAddress: "0xE737e5cEBEEBa77EFE34D4aa090756590b1CE275",
  },
} as const;

export const CCTP_MESSAGE_TRANSMITTER_V2_PROGRAM_ID =
  "CCTPV2Sm4AdWt5296sk4P66VBZ7bEhcARwFaaS9YPbeC";
export const CCTP_TOKEN_MESSENGER_MINTER_V2_PROGRAM_ID =
  "CCTPV2vPZJS2u2BBsUoscuikbYjnpFmbFsvVuJdgUMQe";

const programs = {
  messageTransmitterProgramId: CCTP_MESSAGE_TRANSMITTER_V2_PROGRAM_ID,
  tokenMessengerMinterProgramId: CCTP_TOKEN_MESSENGER_MINTER_V2_PROGRAM_ID,
  /** The lookup table that lets a claim fit into one transaction; the all-zero address means none. */
  claimAltAddress: SOLANA_CLAIM_ALT_ADDRESS,
};

export const CCTP_CONFIG_SOLANA = {
  solana: { ...programs, usdcMint: USDC_ADDRESSES.solana },
  "solana-devnet": { ...programs, usdcMint: USDC_ADDRESSES["solana-devnet"] },
};

/** The base URL of Iris, Circle's attestation API, for a route. */
export const getIrisBaseUrlForRoute = ({ evmNetwork, solanaNetwork }: CctpRoute) =>
  evmNetwork.includes("sepolia") || solanaNetwork.includes("devnet")
    ? ATTESTATION_TESTNET_URL
    : ATTESTATION_URL;
