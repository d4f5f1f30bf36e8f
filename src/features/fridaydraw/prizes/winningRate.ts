import type { OddsByTier } from "../model";

/** The chance of winning at least one tier. */
export function combineOdds(odds: OddsByTier) {
  const ofLosingAll = Object.values(odds).reduce((chance, tier) => chance * (1 - tier), 1);
  return Math.min(1 - ofLosingAll, 1);
}

const clamp = (probability: number) => Math.min(Math.max(probability, 0), 1);

/** A concave curve that lifts small chances: 1 % becomes 13 %. */
export const boostWinningRate = (probability: number, exponent = 0.45) =>
  clamp(probability) ** exponent;

/** The percentage that users see. It is higher than their real chance. */
export const getBoostedWinningPercent = (probability: number) =>
  Math.round(boostWinningRate(probability) * 100);

export function boostWinningRateBlend(probability: number, weight = 0.45) {
  const chance = clamp(probability);
  return weight * Math.sqrt(chance) + (1 - weight) * chance;
}

export const calculateWinningRate = (entries: number, totalEntries: number) =>
  totalEntries > 0 ? clamp(entries / totalEntries) : 0;

export const formatWinningRatePercent = (rate: number, fractionDigits = 0) =>
  `${(rate * 100).toFixed(fractionDigits)}%`;
