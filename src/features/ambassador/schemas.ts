import { z } from "zod";
import { decimal, orNone } from "@/core/api/schemas";

const earned = z.object({ earnedUsdCents: decimal });
const bucket = earned.extend({ count: z.number() });
const revenue = earned.extend({ sourceEarnedUsdCents: decimal });

export const dashboardSummarySchema = z.object({
  overview: z.object({
    profile: z.object({}),
    ledger: z.object({
      totalEarnedUsdCents: decimal,
      totalPaidUsdCents: decimal,
      totalUnpaidUsdCents: decimal,
    }),
    referrals: z.object({}),
  }),
  months: z.array(
    z.object({
      rewards: earned.extend({
        byType: z.object({
          cardActivation: bucket.nullish(),
          firstSpend: bucket.nullish(),
          exclusiveDaverizuzWinShare: bucket.nullish(),
          fridayDrawWinShare: bucket.nullish(),
          upline: bucket.nullish(),
          feeCollection: bucket.extend({ baseUsdCents: decimal }).nullish(),
        }),
      }),
      ledger: z.object({ endTotalPaidUsdCents: decimal, endTotalUnpaidUsdCents: decimal }),
      referrals: z.object({}),
    }),
  ),
});

export const rewardRecordsSchema = z.object({ items: z.array(earned).nullish() });

export const milestonesSchema = z.object({
  items: z
    .array(z.object({ totalEarnedUsdCents: orNone(decimal), rewardUsdCents: orNone(decimal) }))
    .nullish(),
});

const summaries = z.object({ filteredSummary: revenue, lifetimeSummary: revenue });

export const uplineDownlinesSchema = summaries.extend({ items: z.array(revenue).nullish() });
export const uplineRecordsSchema = summaries.extend({ items: z.array(earned).nullish() });
