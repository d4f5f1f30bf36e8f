import { logger } from "@/core/logger";
import type {
  GrowthChartPoint,
  GrowthPositionState,
  GrowthVaultSummary,
  GrowthVaultWarning,
} from "./model";

/*
 * The growth endpoints may send numbers as strings and list items as JSON strings. These readers
 * accept both forms and drop what is malformed.
 */

export const log = logger.child({ service: "growthApi" });

const fieldsOf = (value: unknown): Record<string, unknown> =>
  typeof value === "object" && value !== null ? (value as Record<string, unknown>) : {};

export function parseNumber(value: unknown): number | null {
  const number = typeof value === "string" && value !== "" ? Number(value) : value;
  return typeof number === "number" && Number.isFinite(number) ? number : null;
}

/** A fraction. One in percent would promise users a hundred times what they get. */
export function parseApy(value: unknown): number | null {
  const apy = parseNumber(value);
  return apy !== null && apy < 1 ? apy : null;
}

export const parseString = (value: unknown) => (typeof value === "string" ? value : null);

export function parseDataPoints(list: unknown): unknown[] {
  if (!Array.isArray(list)) return [];
  try {
    return list.map((item: unknown) =>
      typeof item === "string" ? (JSON.parse(item) as unknown) : item,
    );
  } catch {
    return parseFirstItem(list);
  }
}

/** When some item is not JSON, the first one may still hold the whole list. */
function parseFirstItem(list: unknown[]): unknown[] {
  const [first] = list;
  if (typeof first !== "string") return list;
  try {
    const parsed: unknown = JSON.parse(first);
    return Array.isArray(parsed) ? parsed : [parsed];
  } catch {
    log.warn("Failed to parse dataPoints", { sample: list.slice(0, 2) });
    return [];
  }
}

export const sortHistoricalDataPoints = (points: GrowthChartPoint[]) =>
  [...points].sort((a, b) => a.x - b.x);

/** One field of the points as a series over their timestamps. */
export const seriesOf = (points: unknown[], field: string, parse = parseNumber) =>
  sortHistoricalDataPoints(
    points.map(fieldsOf).flatMap((point) => {
      const [x, y] = [parseNumber(point.timestamp), parse(point[field])];
      return x === null || y === null ? [] : [{ x, y }];
    }),
  );

export function parseWarnings(value: unknown): GrowthVaultWarning[] {
  if (!Array.isArray(value)) return [];
  return value.map(fieldsOf).flatMap((item) => {
    const [type, level] = [parseString(item.type), parseString(item.level)];
    return type && level ? [{ type, level }] : [];
  });
}

export function parseVaultSummary(record: unknown): GrowthVaultSummary {
  const vault = fieldsOf(record);
  return {
    address: parseString(vault.address) ?? "",
    name: parseString(vault.name),
    symbol: parseString(vault.symbol),
    curatorName: parseString(vault.curatorName),
    netApy: parseApy(vault.netApy),
    instantNetApy: parseApy(vault.instantNetApy),
    avgNetApy: parseApy(vault.avgNetApy),
    dailyNetApy: parseApy(vault.dailyNetApy),
    weeklyNetApy: parseApy(vault.weeklyNetApy),
    monthlyNetApy: parseApy(vault.monthlyNetApy),
    quarterlyNetApy: parseApy(vault.quarterlyNetApy),
    totalAssetsUsd: parseNumber(vault.totalAssetsUsd),
    sharePriceNumber: parseNumber(vault.sharePriceNumber),
    sharePriceUsd: parseNumber(vault.sharePriceUsd),
    liquidityUsd: parseNumber(vault.liquidityUsd),
    warnings: parseWarnings(vault.warnings),
  };
}

export function parsePositionState(record: unknown): GrowthPositionState | null {
  const state = fieldsOf(record);
  const [timestamp, assetsUsd] = [parseNumber(state.timestamp), parseNumber(state.assetsUsd)];
  if (timestamp === null || assetsUsd === null) return null;
  return {
    timestamp,
    assetsUsd,
    assets: parseString(state.assets) ?? "0",
    shares: parseString(state.shares) ?? "0",
    pnlUsd: parseNumber(state.pnlUsd),
    roe: parseNumber(state.roe),
  };
}
