import { day, hour } from "../../clock";
import { merchants } from "./merchants";

/** One line of a card account. Amounts are in the collateral token's base units. */
export interface Entry {
  id: string;
  type: "spend" | "collateral";
  /** A purchase and a deposit are above zero; a refund and a withdrawal below. */
  units: bigint;
  at: number;
  cardId?: string | undefined;
  merchant?: string;
  isDeclined?: boolean;
  transactionHash?: string;
}

export const UNITS_PER_CENT = 10_000n;
export const unitsOf = (cents: number) => BigInt(cents) * UNITS_PER_CENT;
export const centsOf = (units: bigint) => Number(units / UNITS_PER_CENT);

export const SEEDED_CARD_ID = "c4a2d001-0000-4000-8000-000000000001";

/** Days ago, and cents. */
const collateralMoves = [
  [100, 60_000],
  [58, 50_000],
  [33, -5_000],
  [21, 40_000],
  [1.1, 15_000],
] as const;

/** What the seeded card's deposit address holds on the chain. */
export const seededCollateral = unitsOf(collateralMoves.reduce((sum, [, cents]) => sum + cents, 0));

/** A hundred days of everyday purchases, closer together towards today. */
export function seededEntries(now: number): Entry[] {
  const purchases = Array.from({ length: 54 }, (_, index) => {
    const { name, typicalCents } = merchants[index % merchants.length]!;
    const cents = typicalCents + ((index * 35) % 180);
    return {
      type: "spend" as const,
      units: unitsOf(index === 9 ? -cents : cents),
      at: now - Math.round((1 + 6.3 * index + 0.68 * index ** 2) * hour),
      cardId: SEEDED_CARD_ID,
      merchant: name,
      isDeclined: index === 5,
    };
  });
  const moves = collateralMoves.map(([daysAgo, cents]) => ({
    type: "collateral" as const,
    units: unitsOf(cents),
    at: now - Math.round(daysAgo * day),
  }));
  return [...purchases, ...moves].map((entry, index) => ({
    ...entry,
    id: `7a11ed00-0000-4000-8000-${String(index + 1).padStart(12, "0")}`,
  }));
}
