import type { FridayDrawCampaign } from "@/features/fridaydraw/model";
import { timeUnits } from "@/i18n/duration";
import type { ReferralLeaderboardEntry, ReferralLeaderboardMe } from "./queries";

// The contest is built into the app, so a new one needs a new build.
export const CONTEST_START = "2026-05-08T00:00:00.000Z";
export const CONTEST_END = "2026-06-05T09:00:00.000Z";
export const PRIZE_POOL_TEXT = "$1,000";
export const MINIMUM_ACTIVATIONS = 1;

/** In dollars, from the first place on. */
const prizes = [400, 200, 150, 100, 75, 15, 15, 15, 15, 15];

const contest = {
  sortBy: "cardActivationCount",
  sortOrder: "desc",
  activationStartTime: CONTEST_START,
  activationEndTime: CONTEST_END,
} as const;

export const TOP_PAGE = { ...contest, page: 1, pageSize: 10 };
export const FULL_RANKING = { ...contest, limit: 20 };

/** In points. */
export const REFERRAL_LEADERBOARD_LAYOUT = {
  cardEdgeInset: 12,
  heroDescriptionGap: 4,
  currentUserAvatarSize: 28,
  currentUserAvatarGap: 8,
};

export const hasContestEnded = (now = Date.now()) => now >= Date.parse(CONTEST_END);

type Named = Pick<ReferralLeaderboardEntry, "username" | "inviteCode">;

export const getLeaderboardUserDisplayName = ({ username, inviteCode }: Named) =>
  username?.trim() || inviteCode?.trim() || null;

export const rowKeyOf = ({ rank, inviteCode, username }: ReferralLeaderboardEntry) =>
  `${rank}-${inviteCode ?? username ?? "unknown"}`;

export function getLeaderboardPrizeDisplay(rank: number | null | undefined) {
  const dollars = prizes[(rank ?? 0) - 1];
  return dollars === undefined ? "--" : `$${dollars.toLocaleString()}`;
}

/** The key of the line under the user's own name. */
export function standingOf({
  rank,
  moreToTop10,
}: Pick<ReferralLeaderboardMe, "rank" | "moreToTop10">) {
  if (rank && rank >= 1 && rank <= TOP_PAGE.pageSize) return "top10Reached";
  return (moreToTop10 ?? 0) > 0 ? "moreToTop10" : "rankPending";
}

export const formatLeaderboardCountdown = (now: number, end: number) =>
  timeUnits(Math.max(0, Math.floor((end - now) / 1000)));

/** The hero is designed 351 points wide. Its heights shrink on narrow screens but never grow. */
export function getReferralLeaderboardHeroLayout({ screenWidth }: { screenWidth: number }) {
  const heroWidth = screenWidth - 2 * REFERRAL_LEADERBOARD_LAYOUT.cardEdgeInset;
  const heroScale = heroWidth / 351;
  const verticalScale = Math.min(heroScale, 1);
  return {
    heroWidth,
    heroScale,
    verticalScale,
    heroHeight: 326 * verticalScale,
    blackBackdropHeight: 320 * verticalScale,
    orangeBarWidth: 318 * heroScale,
    orangeBarHeight: 19 * verticalScale,
    titleWidth: heroWidth - 72,
  };
}

export const selectMostRecentActiveFridayDrawCampaign = <
  Campaign extends Pick<FridayDrawCampaign, "status" | "startAt">,
>(
  campaigns: Campaign[],
) =>
  campaigns
    .filter(({ status }) => status === "ACTIVE")
    .reduce<Campaign | null>(
      (newest, campaign) =>
        newest && Date.parse(newest.startAt) >= Date.parse(campaign.startAt) ? newest : campaign,
      null,
    );
