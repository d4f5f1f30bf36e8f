import { randomBytes } from "@/core/randomBytes";
import { toHex } from "@/device/bytes";
import { toBigNumber, type Decimal } from "@/i18n/format";

export const maskCardNumber = (cardNumber: string | undefined) =>
  `•••• •••• •••• ${cardNumber && cardNumber.length >= 4 ? cardNumber.slice(-4) : "••••"}`;

/** The Luhn check, on 13 to 19 digits with anything between them. */
export function validateCardNumber(text: string) {
  const digits = [...text.replace(/\D/g, "")].reverse().map(Number);
  if (digits.length < 13 || digits.length > 19) return false;
  const doubled = digits.map((digit, place) => (place % 2 ? digit * 2 : digit));
  return doubled.reduce((sum, value) => sum + (value > 9 ? value - 9 : value), 0) % 10 === 0;
}

export const generateRandomHexString = async (byteCount: number) => toHex(randomBytes(byteCount));

/** Unlike its namesake in i18n it never rounds, so a fraction of a cent stays visible to the caller. */
export const dollarsToCents = (dollars: Decimal) => toBigNumber(dollars).times(100).toNumber();
