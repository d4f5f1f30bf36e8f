import { addThousandsSeparator, formatUSD } from "@/i18n/format";

export const formatWeeklyPrizePool = (usd: unknown) =>
  typeof usd === "number" ? `${formatUSD(usd, { precision: 0 })}${usd > 0 ? "+" : ""}` : "--";

export const formatWeeklyParticipation = (count: unknown) =>
  typeof count === "number" ? addThousandsSeparator(String(count)) : "--";
