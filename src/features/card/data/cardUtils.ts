import { passesLuhn } from "@/core/luhn";
import { randomBytes } from "@/core/randomBytes";
import { toHex } from "@/device/bytes";
import { toBigNumber, type Decimal } from "@/i18n/format";

export const maskCardNumber = (cardNumber: string | undefined) =>
  `•••• •••• •••• ${cardNumber && cardNumber.length >= 4 ? cardNumber.slice(-4) : "••••"}`;

/** Takes 13 to 19 digits with anything between them. */
export function validateCardNumber(text: string) {
  const { length } = text.replace(/\D/g, "");
  return length >= 13 && length <= 19 && passesLuhn(text);
}

export const generateRandomHexString = async (byteCount: number) => toHex(randomBytes(byteCount));

/** Unlike its namesake in i18n it never rounds, so a fraction of a cent stays visible to the caller. */
export const dollarsToCents = (dollars: Decimal) => toBigNumber(dollars).times(100).toNumber();
