import { floor, times, toBigNumber, type Decimal } from "@/i18n/format";
import { base58Length } from "./base58";

/** Whether the text is a 32-byte public key. It may still be off the curve. */
export const isValidSolanaAddress = (text: string) =>
  text.length >= 32 && text.length <= 44 && base58Length(text) === 32;

/** Tells Solana's addresses from those of the other chains. */
export const isSolanaAddressFormat = (text: string) =>
  !text.startsWith("0x") && isValidSolanaAddress(text);

/** With all nine decimals. */
export const lamportsToSol = (lamports: bigint) => toBigNumber(lamports).shiftedBy(-9).toFixed(9);

export const solToLamports = (sol: Decimal) => BigInt(floor(times(sol, 1e9), 0));
