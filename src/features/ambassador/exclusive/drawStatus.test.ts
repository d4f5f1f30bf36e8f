import { deriveDrawState, isPastStaleTime, statePollInterval, type DrawFacts } from "./drawStatus";
import type { ExclusiveCampaign } from "./model";

test.each<[DrawFacts, string]>([
  [{ status: undefined }, "active"],
  [{ status: "ACTIVE" }, "active"],
  [{ status: "ACTIVE", isEndReached: true }, "awaitingResult"],
  [{ status: "LOCKED" }, "awaitingResult"],
  [{ status: "DRAWN", isEndReached: true }, "active"],
  [{ status: "DRAWN", claimStatus: "CAN_CLAIM" }, "ready"],
  [{ status: "DRAWN", claimStatus: "NOT_WINNER" }, "ready"],
  [{ status: "DRAWN", claimStatus: "NOT_WINNER_DRAWN" }, "claimed"],
  [{ status: "DRAWN", claimedAt: "2026-01-01T00:00:00Z" }, "claimed"],
  [{ status: "DRAWN", claimStatus: "CAMPAIGN_CLAIM_EXPIRED" }, "expired"],
  [{ status: "ARCHIVED", claimStatus: "ALREADY_CLAIMED" }, "archived"],
  [{ status: "TERMINATED", isEndReached: true }, "active"],
])("%j is %s", (facts, drawStatus) => expect(deriveDrawState(facts).drawStatus).toBe(drawStatus));

const endAt = "2026-01-01T00:00:00Z";
const end = Date.parse(endAt);

test.each([
  [null, end, 30_000],
  ["ACTIVE", end - 1, false],
  ["ACTIVE", end, 3000],
  ["DRAWING", end, 3000],
  ["DRAWN", end, false],
  ["TERMINATED", end, false],
])("a state in a %s campaign at %i polls every %p", (status, now, interval) => {
  const campaign = { status, endAt } as ExclusiveCampaign;
  const state = status === null ? null : { campaignId: "1", campaign };
  expect(statePollInterval({ state, previewCampaign: null }, now)).toBe(interval);
});

test("a draw is stale from 72 hours after its claim deadline", () => {
  const limit = Date.parse("2026-01-04T00:00:00Z");
  expect([isPastStaleTime(endAt, limit), isPastStaleTime(endAt, limit + 1)]).toEqual([false, true]);
});
