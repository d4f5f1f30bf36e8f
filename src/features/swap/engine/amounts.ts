/** Converts typed whole tokens to base units. Surplus decimals are cut, and what isn't a number is zero. */
export function parseAmount(text: string | null | undefined, decimals: number): bigint {
  const [whole = "", fraction = ""] = (text ?? "").split(".");
  const digits = whole + fraction.padEnd(decimals, "0").slice(0, decimals);
  return /^-?\d+$/.test(digits) ? BigInt(digits) : 0n;
}

/** Writes base units as whole tokens, cut to `shown` decimals. */
export function formatAmount(value: bigint, decimals: number, shown = 6): string {
  const unit = 10n ** BigInt(decimals);
  const fraction = String(value % unit).padStart(decimals, "0");
  return `${value / unit}.${fraction.slice(0, shown)}`;
}
