import type { Address } from "viem";
import { EVM_FEE_COLLECTION_ADDRESS, SOLANA_FEE_COLLECTION_ADDRESS } from "@/core/constants";
import { normaliseAddress } from "@/core/text";
import { getChainConfig, isSolanaChain, type ChainId } from "./chains";
import { isTokenContract } from "./evm/reads";
import { loadEvm } from "./libraries";
import { isWallet } from "./solana/reads";

/** Why money would be lost: the address is no person's wallet, or it took one payment and no other. */
export type PayeeFault = "noWallet" | "usedUp";

const usedUp = new Set<(address: string) => Promise<boolean>>();

/**
 * Registers who knows addresses that serve for one payment only, such as those of cash orders. The app's
 * own pages show them, so users copy them.
 */
export function refuseUsedUp(isUsedUp: (address: string) => Promise<boolean>) {
  usedUp.add(isUsedUp);
}

/** Our history and the explorer show them beside users' own payments, as if they were the other side. */
async function machineryOf(chainId: ChainId): Promise<string[]> {
  const chain = getChainConfig(chainId);
  return chain && isSolanaChain(chain)
    ? [chain.feePayer.publicKey, SOLANA_FEE_COLLECTION_ADDRESS]
    : [(await loadEvm()).getEntryPoint("0.7").address, EVM_FEE_COLLECTION_ADDRESS];
}

async function canSomebodySpendAt(address: string, chainId: ChainId): Promise<boolean> {
  const machinery = (await machineryOf(chainId)).map(normaliseAddress);
  if (machinery.includes(normaliseAddress(address))) return false;
  return address.startsWith("0x")
    ? !(await isTokenContract(address as Address))
    : isWallet(address, chainId);
}

/** Null where an address that a user has typed can be paid. Rejects when that can't be found out. */
export async function findPayeeFault(
  address: string,
  chainId: ChainId,
): Promise<PayeeFault | null> {
  const [canSpend, ...uses] = await Promise.all([
    canSomebodySpendAt(address, chainId),
    ...[...usedUp].map((isUsedUp) => isUsedUp(address)),
  ]);
  if (!canSpend) return "noWallet";
  return uses.includes(true) ? "usedUp" : null;
}
