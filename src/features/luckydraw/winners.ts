import { formatTimeAgo } from "@/i18n/dates";
import { isWinnerStatus } from "./drawStatus";
import type { LuckyDrawGroup, LuckyDrawWinner, UserClaimStatusResponse } from "./model";
import type { TokenSource } from "./useTokenDisplay";

/** One person in a ticker or a list of winners. */
export interface WinnerItem extends TokenSource {
  id?: string;
  username: string;
  avatarUrl: string;
  /** Null for a winner who has not claimed yet. */
  timeAgo: string | null;
  /** In base units. */
  rawAmount: string;
}

const tokenOf = ({ tokenAddress, chainType, tokenInfo }: TokenSource): TokenSource => ({
  tokenAddress,
  chainType,
  tokenInfo,
});

export function winnersOf(group: LuckyDrawGroup | null | undefined): WinnerItem[] {
  if (!group?.tokenAddress) return [];
  return (group.claimedLuckyDraws ?? []).map(({ claimer, claimedAt, rewardAmount }) => ({
    ...tokenOf(group),
    username: claimer?.username ?? "",
    avatarUrl: claimer?.avatar ?? "",
    timeAgo: claimedAt ? formatTimeAgo(claimedAt) : null,
    rawAmount: rewardAmount ?? "",
  }));
}

export const claimedWinnersOf = (group: LuckyDrawGroup | null | undefined) =>
  winnersOf(group).filter(({ timeAgo }) => timeAgo !== null);

export function joinersOf(group: LuckyDrawGroup | null | undefined): WinnerItem[] {
  if (!group?.tokenAddress) return [];
  return (group.joiners ?? []).map(({ user, joinedAt }) => ({
    ...tokenOf(group),
    username: user?.username ?? "",
    avatarUrl: user?.avatar ?? "",
    timeAgo: joinedAt ? formatTimeAgo(joinedAt) : "",
    rawAmount: "0",
  }));
}

export type WinnerRow = WinnerItem & { id: string };

interface Viewer extends UserClaimStatusResponse {
  profile: { username: string; avatarUrl?: string | null } | undefined;
}

/** The winners who have claimed. A viewer who is one of them comes first, and only once. */
export function buildWinnerRows(
  records: LuckyDrawWinner[],
  token: TokenSource,
  viewer?: Viewer,
): WinnerRow[] {
  const share = viewer && isWinnerStatus(viewer.claimStatus) ? viewer.userLuckyDraw : null;
  const profile = viewer?.profile;
  const own =
    share?.claimedAt && profile
      ? { ...share, user: { username: profile.username || "You", avatar: profile.avatarUrl ?? "" } }
      : undefined;
  const others = records.filter(
    ({ id, user }) => !own || (id !== own.id && user?.username !== own.user.username),
  );
  return [...(own ? [own] : []), ...others].flatMap(({ id, user, claimedAt, rewardAmount }) =>
    claimedAt
      ? {
          ...tokenOf(token),
          id,
          username: user?.username || "Anonymous",
          avatarUrl: user?.avatar ?? "",
          timeAgo: formatTimeAgo(claimedAt),
          rawAmount: rewardAmount || "0",
        }
      : [],
  );
}
