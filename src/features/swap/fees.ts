import type { Address } from "viem";
import {
  EVM_FEE_COLLECTION_ADDRESS,
  FEE_COLLECTION_ENABLED,
  SOLANA_FEE_COLLECTION_ADDRESS,
} from "@/core/constants";
import {
  formatSmallUsdValue,
  formatTokenAmount,
  isStableCoin,
  tokenToUsdValue,
} from "@/i18n/format";
import type { ChainId } from "@/wallet/chains";
import { isValidEvmAddress } from "@/wallet/evm/address";
import { encodeTransfer } from "@/wallet/evm/calls";
import type { UserOperationCall } from "@/wallet/evm/smartAccount";
import { isValidSolanaAddress } from "@/wallet/solana/address";
import { getTokenDisplaySymbol } from "@/wallet/tokens/display";

/*
 * The swap fee is taken in the sold token, out of the amount that the user enters (the gross).
 * What remains (the base) is swapped. Amounts are in base units.
 */

export const FEE_COLLECTION_BPS = 50;
export const FEE_BPS_DENOMINATOR = 10_000n;
export const WSOL_MINT_ADDRESS = "So11111111111111111111111111111111111111112";

export interface FeeCollectionConfig {
  enabled: boolean;
  feeBps: number;
  /** A collector is null when its setting is empty or malformed. */
  evmCollectorAddress: Address | null;
  solanaCollectorAddress: string | null;
}

export interface SolanaFeeCollectionConfig {
  enabled: true;
  feeBps: number;
  feeCollector: string;
}

export interface EvmFeeCollectionCall extends UserOperationCall {
  amount: bigint;
}

export interface FeeCollectionDisplay {
  amount: bigint;
  amountUsd: string | null;
  /** "0.05 USDC". */
  tokenDisplay: string;
  /** In dollars, or like `tokenDisplay` when the price is unknown. */
  display: string;
}

export function getFeeCollectionConfig(): FeeCollectionConfig {
  // In lower case, because viem refuses an address with a wrong checksum.
  const evm = EVM_FEE_COLLECTION_ADDRESS.toLowerCase();
  const solana = SOLANA_FEE_COLLECTION_ADDRESS;
  return {
    enabled: FEE_COLLECTION_ENABLED,
    feeBps: FEE_COLLECTION_BPS,
    evmCollectorAddress: isValidEvmAddress(evm) ? (evm as Address) : null,
    solanaCollectorAddress: isValidSolanaAddress(solana) ? solana : null,
  };
}

export const getSwapFeeCollectionConfig = getFeeCollectionConfig;

export const isFeeCollectionSupportedChain = (chainId: ChainId) =>
  ["base", "solana", "solana-devnet"].includes(chainId);

/** The fee rate on a chain in basis points; zero where no fee is charged. */
export function feeBpsOn(chainId: ChainId): number {
  const { enabled, feeBps } = getSwapFeeCollectionConfig();
  return enabled && isFeeCollectionSupportedChain(chainId) ? feeBps : 0;
}

export const isWsolMint = (mint: string) => mint === WSOL_MINT_ADDRESS;

function checkFeeInputs(amount: bigint, bps: number) {
  if (amount < 0n) throw new Error("INVALID_FEE_BASE_AMOUNT");
  if (bps < 0 || bps >= FEE_BPS_DENOMINATOR) throw new Error("INVALID_FEE_BASIS_POINTS");
}

/** The fee that makes `base` the net part of a gross amount, rounded up. */
export function calculateGrossUpFeeAmount(base: bigint, bps: number): bigint {
  checkFeeInputs(base, bps);
  const netBps = FEE_BPS_DENOMINATOR - BigInt(bps);
  return (base * BigInt(bps) + netBps - 1n) / netBps;
}

/** Rounding may leave one unit of the gross with the user, but never takes more than the gross. */
export function splitGrossIntoBaseAndFee(gross: bigint, bps: number) {
  checkFeeInputs(gross, bps);
  const base = (gross * (FEE_BPS_DENOMINATOR - BigInt(bps))) / FEE_BPS_DENOMINATOR;
  return { base, fee: calculateGrossUpFeeAmount(base, bps) };
}

export const splitGrossForChain = (chainId: ChainId, gross: bigint) =>
  gross > 0n ? splitGrossIntoBaseAndFee(gross, feeBpsOn(chainId)) : { base: gross, fee: 0n };

/** The transfer of the fee to the collector; undefined where no fee is due. */
export async function buildEvmFeeCollectionCall({
  chainId,
  tokenAddress,
  feeAmount,
}: {
  chainId: ChainId;
  tokenAddress: Address;
  feeAmount: bigint;
}): Promise<EvmFeeCollectionCall | undefined> {
  const { enabled, evmCollectorAddress } = getSwapFeeCollectionConfig();
  if (!enabled || chainId !== "base" || feeAmount <= 0n) return undefined;
  if (!evmCollectorAddress) throw new Error("EVM fee collection address is not configured");
  const data = await encodeTransfer(evmCollectorAddress, feeAmount);
  return { to: tokenAddress, value: 0n, amount: feeAmount, data };
}

export function getSolanaFeeCollectionConfig(): SolanaFeeCollectionConfig | undefined {
  const { enabled, feeBps, solanaCollectorAddress } = getSwapFeeCollectionConfig();
  if (!enabled) return undefined;
  if (!solanaCollectorAddress) throw new Error("Solana fee collection address is not configured");
  return { enabled, feeBps, feeCollector: solanaCollectorAddress };
}

export function formatFeeCollectionDisplay({
  feeAmount,
  decimals,
  symbol,
  priceUsd,
}: {
  feeAmount: bigint;
  decimals: number;
  symbol: string;
  priceUsd?: string | null | undefined;
}): FeeCollectionDisplay | null {
  if (feeAmount <= 0n) return null;
  const displaySymbol = getTokenDisplaySymbol(symbol);
  const precision = isStableCoin(displaySymbol) ? 6 : Math.min(decimals, 8);
  const tokenDisplay = `${formatTokenAmount(feeAmount, decimals, { precision })} ${displaySymbol}`;
  const amountUsd = tokenToUsdValue(feeAmount, decimals, priceUsd || null);
  const display = amountUsd ? formatSmallUsdValue(amountUsd) : tokenDisplay;
  return { amount: feeAmount, amountUsd, tokenDisplay, display };
}
