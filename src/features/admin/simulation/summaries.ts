import type { AmbassadorSimulationResult } from "../creators/model";
import type { ExclusiveEntryVerifyResult } from "../exclusive/records";

const no = (reason: string | null | undefined) => (reason ? `No — ${reason}` : "No");

const summary = (headline: string, lines: (string | null | undefined)[]) =>
  [headline, "", ...lines.filter(Boolean), "\nSee details below."].join("\n");

export function summarizeSimulationResult({
  ambassadorReward: reward,
  daverizuzEntry: entry,
}: AmbassadorSimulationResult) {
  let headline = reward.rewarded && entry.verified ? "✅ Success" : "⚠️ Partial";
  if (reward.error || entry.error) headline = "⚠️ Partial failure";
  return summary(headline, [
    `Reward: ${reward.rewarded ? `Yes (+${reward.earnedUsdCents ?? 0}c)` : no(reward.reason)}`,
    `Daverizuz: ${entry.verified ? `Yes (+${entry.awardedEntries} entries)` : no(entry.reason)}`,
    reward.error && `\nReward error: ${reward.error}`,
    entry.error && `Entry error: ${entry.error}`,
  ]);
}

export const summarizeVerifyResult = (result: ExclusiveEntryVerifyResult) =>
  summary(result.verified ? "✅ Verified" : "❌ Not verified", [
    `Entries: +${result.awardedEntries} (total ${result.totalEntries})`,
    result.reason && `Reason: ${result.reason}`,
  ]);
