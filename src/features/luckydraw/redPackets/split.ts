import { ceil, div, isPositive, round, toBigNumber, type Decimal } from "@/i18n/format";

/*
 * How the total of a lucky draw is divided among its shares. Everything is counted in whole units of the
 * last decimal place, so that the shares add up to the total exactly.
 */

/** In dollars: the least that a random share is worth, where the token's price is known. */
export const MIN_USD_PER_SHARE = 0.5;

const toUnits = (amount: Decimal, places: number) =>
  BigInt(round(toBigNumber(amount).shiftedBy(places), 0));
const toText = (units: bigint, places: number) =>
  toBigNumber(units).shiftedBy(-places).toFixed(places);

/** A share of up to twice the average, as long as every later one can still get the minimum. */
function drawShare(rest: bigint, left: bigint, least: bigint): bigint {
  const free = rest - (left - 1n) * least;
  const chance = BigInt(Math.floor(Math.random() * 2 ** 53));
  const span = 2n * free - left * least;
  const drawn = span > 0n ? least + (chance * span) / (left << 53n) : least;
  return drawn < free ? drawn : free;
}

/**
 * Divides a total at random. The decimals are the token's, unless a split precision takes their place;
 * with the token's price no share is worth less than `MIN_USD_PER_SHARE`.
 */
export function splitRedPackets(
  total: string,
  count: number,
  decimals = 8,
  splitPrecision?: number | null,
  priceUsd?: Decimal | null,
): string[] {
  if (!isPositive(total) || !(count > 0)) {
    throw new Error(`Invalid parameters: total=${total}, count=${count}`);
  }
  const places = splitPrecision ?? decimals;
  const worthwhile =
    priceUsd && isPositive(priceUsd)
      ? toUnits(ceil(div(MIN_USD_PER_SHARE, priceUsd), places), places)
      : 0n;
  const least = worthwhile > 1n ? worthwhile : 1n;

  let rest = toUnits(total, places);
  const shares: bigint[] = [];
  for (let left = BigInt(count); left > 1n; left--) {
    const share = drawShare(rest, left, least);
    shares.push(share);
    rest -= share;
  }
  return [...shares, rest].map((share) => toText(share, places));
}

/** Divides a total evenly; what can't be divided goes to the last share. */
export function splitRedPacketsEqually(
  total: string,
  count: number,
  decimals = 8,
  splitPrecision?: number | null,
  _priceUsd?: Decimal | null,
): string[] {
  const places = splitPrecision ?? decimals;
  const whole = toUnits(total, places);
  const each = whole / BigInt(count);
  const last = whole - each * BigInt(count - 1);
  return [...Array<bigint>(count - 1).fill(each), last].map((share) => toText(share, places));
}
