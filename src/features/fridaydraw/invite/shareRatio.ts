import { div, formatNumber, times } from "@/i18n/format";

/** An ambassador's share of a campaign is counted in tenths. */
export const AMBASSADOR_SHARE_DENOMINATOR = 10;

/** The index of an option is its numerator. */
export const shareRatioPercentageOptions = () =>
  Array.from(
    { length: AMBASSADOR_SHARE_DENOMINATOR + 1 },
    (_, numerator) => `${normalizeShareRatioToPercent(numerator, AMBASSADOR_SHARE_DENOMINATOR)}%`,
  );

export function normalizeShareRatioToPercent(numerator: number, denominator: number) {
  if (!Number.isFinite(numerator) || !Number.isFinite(denominator) || denominator <= 0) return "0";
  const percent = div(times(numerator, 100), denominator);
  return formatNumber(percent, { precision: 2, trimTrailingZeros: true });
}
