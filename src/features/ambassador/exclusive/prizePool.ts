import {
  addThousandsSeparator,
  formatTokenAmount,
  isStableCoin,
  plus,
  round,
  times,
  toBigNumber,
  tokenToUsdValue,
  withoutTrailingZeros,
} from "@/i18n/format";
import type { ExclusivePrizeTier } from "./model";

export interface PrizeToken {
  symbol: string;
  displaySymbol: string;
  decimals: number;
  priceUsd: string | null;
}

/**
 * The token that a reply names, or null. One without its symbol or decimals counts as unnamed: with
 * a guess, bitcoin reads a hundred times its worth.
 */
export function namedTokenOf({ tokenPresentation }: Pick<ExclusivePrizeTier, "tokenPresentation">) {
  const { symbol, displaySymbol, decimals } = tokenPresentation ?? {};
  return symbol && decimals != null ? { symbol, displaySymbol, decimals } : null;
}

export type TokenResolver = (tier: ExclusivePrizeTier) => PrizeToken | null;

interface TierBase {
  id: string;
  rankIndex: number;
  name: string;
  winners: number | null;
}

interface AssetTier extends TierBase {
  chainType: string | null;
  tokenAddress: string | null;
  /** In base units. */
  rawAmountPerWinner: string;
}

export interface TokenTier extends AssetTier, PrizeToken {
  kind: "token";
  isStable: boolean;
  formattedTokenAmount: string;
  perWinnerUsd: string | null;
  totalUsd: string | null;
}

export type ResolvedPrizeTier =
  | TokenTier
  | (AssetTier & { kind: "unknown" })
  | (TierBase & { kind: "entries"; entriesAward: number });

export interface PrizePoolSummary {
  tiers: ResolvedPrizeTier[];
  /** Null when a token, a price or a number of winners is unknown. */
  totalUsd: string | null;
  hasUnresolvedTier: boolean;
  isAwaitingPrice: boolean;
  nonStableSymbols: string[];
  hasEntriesTiers: boolean;
}

/** Stablecoins read like dollars ("1.00"); other tokens keep all their digits ("0.001"). */
export const formatPrizeAmount = (baseUnits: string, decimals: number, isStable: boolean) =>
  formatTokenAmount(baseUnits, decimals, {
    precision: isStable ? 2 : decimals,
    trimTrailingZeros: !isStable,
  });

export function resolvePrizeTier(
  tier: ExclusivePrizeTier,
  resolve: TokenResolver,
): ResolvedPrizeTier {
  const { id, rankIndex, name, rewardAmount, rewardTokenAddress } = tier;
  const base = { id, rankIndex, name, winners: tier.winners ?? null };
  if (tier.rewardAssetType === "FRIDAY_DRAW_ENTRIES_AWARD") {
    return { ...base, kind: "entries", entriesAward: parseInt(rewardAmount, 10) || 0 };
  }

  const asset = {
    ...base,
    chainType: tier.chainType ?? null,
    tokenAddress: typeof rewardTokenAddress === "string" ? rewardTokenAddress : null,
    rawAmountPerWinner: rewardAmount,
  };
  const isNamed = asset.chainType && asset.tokenAddress !== null;
  const token = isNamed && rewardAmount ? resolve(tier) : null;
  if (!token) return { ...asset, kind: "unknown" };

  const isStable = isStableCoin(token.symbol);
  const priceUsd = isStable ? "1" : token.priceUsd;
  const perWinnerUsd = tokenToUsdValue(rewardAmount, token.decimals, priceUsd);
  return {
    ...asset,
    ...token,
    kind: "token",
    isStable,
    priceUsd,
    formattedTokenAmount: formatPrizeAmount(rewardAmount, token.decimals, isStable),
    perWinnerUsd,
    totalUsd:
      perWinnerUsd === null || base.winners === null ? null : times(perWinnerUsd, base.winners),
  };
}

export const tokenTiers = (tiers: ResolvedPrizeTier[], { isStable }: { isStable: boolean }) =>
  tiers.filter((tier): tier is TokenTier => tier.kind === "token" && tier.isStable === isStable);

export function aggregatePrizePool(tiers: ResolvedPrizeTier[]): PrizePoolSummary {
  let totalUsd: string | null = "0";
  for (const tier of tiers) {
    if (tier.kind === "entries") continue;
    const usd = tier.kind === "token" ? tier.totalUsd : null;
    totalUsd = totalUsd === null || usd === null ? null : plus(totalUsd, usd);
  }
  const nonStable = tokenTiers(tiers, { isStable: false });
  return {
    tiers,
    totalUsd,
    hasUnresolvedTier: tiers.some(({ kind }) => kind === "unknown"),
    isAwaitingPrice: nonStable.some(({ priceUsd }) => priceUsd === null),
    nonStableSymbols: [...new Set(nonStable.map(({ displaySymbol }) => displaySymbol))],
    hasEntriesTiers: tiers.some(({ kind }) => kind === "entries"),
  };
}

/** What all winners get together, per display symbol in order of first occurrence. */
function sumsBySymbol(tiers: TokenTier[]) {
  const sums = new Map<string, string>();
  for (const { displaySymbol, formattedTokenAmount, winners } of tiers) {
    if (winners === null) continue;
    const amount = times(formattedTokenAmount, winners);
    sums.set(displaySymbol, plus(sums.get(displaySymbol) ?? 0, amount));
  }
  return [...sums];
}

const nonStableParts = ({ tiers }: PrizePoolSummary) =>
  sumsBySymbol(tokenTiers(tiers, { isStable: false })).map(([symbol, sum]) => `${sum} ${symbol}`);

export const buildNonStableTooltipText = (summary: PrizePoolSummary) =>
  nonStableParts(summary).join(" / ") || null;

function formatDollars(value: number | string, places: number) {
  if (!toBigNumber(value).isFinite()) return `$${value}`;
  return `$${addThousandsSeparator(withoutTrailingZeros(round(value, places)))}`;
}

export const formatUsdInteger = (value: number | string) => formatDollars(value, 0);

/** Such as "$1,000 / 0.5 SOL". Empty when no tier has both a token and a number of winners. */
export function formatTokenPoolText(summary: PrizePoolSummary) {
  const stable = sumsBySymbol(tokenTiers(summary.tiers, { isStable: true }));
  return [...stable.map(([, sum]) => formatDollars(sum, 3)), ...nonStableParts(summary)].join(
    " / ",
  );
}

export function formatTierDisplay(tier: ResolvedPrizeTier) {
  if (tier.kind === "entries") return null;
  const alone = (primary: string) => ({ primary, secondary: null, trailingSymbol: null });
  if (tier.kind === "unknown") return alone(`${tier.rawAmountPerWinner} (raw)`);

  const inTokens = `${tier.formattedTokenAmount} ${tier.displaySymbol}`;
  if (tier.perWinnerUsd === null) return alone(inTokens);
  const primary = formatUsdInteger(tier.perWinnerUsd);
  if (tier.isStable) return alone(primary);
  return { primary, secondary: inTokens, trailingSymbol: tier.displaySymbol };
}
