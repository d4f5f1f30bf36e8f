import {
  addThousandsSeparator,
  formatTokenAmount,
  isStableCoin,
  isValidNumber,
  plus,
  round,
  times,
  toBigNumber,
  withoutTrailingZeros,
  type BaseUnits,
  type Decimal,
} from "@/i18n/format";
import type { FridayDrawPrizeTier, TokenPresentation } from "../model";

/** US digit grouping with at most three decimals. */
const grouped = (value: Decimal) => addThousandsSeparator(withoutTrailingZeros(round(value, 3)));

export const formatEntries = (entries: number) => grouped(entries);

export function formatPrizeAmount(amount: string) {
  const value = parseFloat(amount);
  return `$${Number.isNaN(value) ? amount : grouped(value)}`;
}

function formatTokens(amount: BaseUnits, { symbol, displaySymbol, decimals }: TokenPresentation) {
  const tokens = formatTokenAmount(amount, decimals);
  return isStableCoin(symbol) ? `$${grouped(tokens)}` : `${tokens} ${displaySymbol || symbol}`;
}

/** The tier's token, or nothing for a tier that pays points or entries, or an unknown amount. */
export const tokenOfTier = (tier: FridayDrawPrizeTier) =>
  tier.rewardAssetType === "TOKEN" && tier.rewardValue ? tier.tokenPresentation : undefined;

export const sortByRank = (tiers: FridayDrawPrizeTier[]) =>
  [...tiers].sort((a, b) => a.rankIndex - b.rankIndex);

/**
 * What one winner of the tier gets. It is empty while that isn't known, and for entries, whose text needs
 * translating.
 */
export function formatPrizeTierAmount(tier: FridayDrawPrizeTier) {
  const token = tokenOfTier(tier);
  if (token) return formatTokens(tier.rewardValue, token);
  const isPoints = tier.rewardAssetType === "POINTS" && isValidNumber(tier.rewardValue);
  return isPoints ? `${grouped(tier.rewardValue)} pts` : "";
}

export interface PrizeTokenGroup extends Omit<TokenPresentation, "presentationSymbol"> {
  totalRaw: bigint;
}

/** Sums the prizes of all winners. Tiers of one symbol merge even when their chains differ. */
export function aggregatePrizeTiers(tiers: FridayDrawPrizeTier[]) {
  const tokenGroups = new Map<string, PrizeTokenGroup>();
  let pointsTotal = 0;
  for (const tier of tiers) {
    const share = toBigNumber(times(tier.rewardValue, tier.winners));
    // A malformed tier is left out, so that it can't crash a screen.
    if (!share.isFinite()) continue;
    if (tier.rewardAssetType === "POINTS") pointsTotal += share.toNumber();

    const token = tokenOfTier(tier);
    if (!token) continue;
    const { symbol, displaySymbol, decimals } = token;
    const group = tokenGroups.get(symbol) ?? { symbol, displaySymbol, decimals, totalRaw: 0n };
    group.totalRaw += BigInt(share.toFixed(0));
    tokenGroups.set(symbol, group);
  }
  return { tokenGroups, pointsTotal };
}

export const tokenGroupsOf = (tiers: FridayDrawPrizeTier[]) => [
  ...aggregatePrizeTiers(tiers).tokenGroups.values(),
];

/** "$300 / 0.01 BTC / 5,000 pts" */
export function formatPrizePoolDisplay(tiers: FridayDrawPrizeTier[], { tokenOnly = false } = {}) {
  const { tokenGroups, pointsTotal } = aggregatePrizeTiers(tiers);
  const parts = [...tokenGroups.values()].map((group) => formatTokens(group.totalRaw, group));
  if (!tokenOnly && pointsTotal > 0) parts.push(`${grouped(pointsTotal)} pts`);
  return parts.join(" / ") || "--";
}

export function getNonStablecoinPrizeInfo(tiers: FridayDrawPrizeTier[]) {
  const group = tokenGroupsOf(tiers).find(({ symbol }) => !isStableCoin(symbol));
  return group ? { ...group, totalRaw: String(group.totalRaw) } : null;
}

export function getStablecoinPoolUsd(tiers: FridayDrawPrizeTier[]) {
  const dollars = tokenGroupsOf(tiers)
    .filter(({ symbol }) => isStableCoin(symbol))
    .map(({ totalRaw, decimals }) => formatTokenAmount(totalRaw, decimals));
  return Number(dollars.reduce(plus, "0"));
}

const units = [
  ["day", 86_400_000],
  ["hour", 3_600_000],
  ["minute", 60_000],
] as const;

export function getTimeUntilDescription(date: Date) {
  const left = date.getTime() - Date.now();
  if (left <= 0) return "now";
  for (const [unit, length] of units) {
    const count = Math.floor(left / length);
    if (count > 0) return `in ${count} ${unit}${count > 1 ? "s" : ""}`;
  }
  return "in less than a minute";
}
