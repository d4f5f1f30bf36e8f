import { instantOf } from "@/features/luckydraw/drawStatus";
import type { ParticipatingFilter } from "@/features/luckydraw/lists/filters";
import type {
  JoinedLuckyDraw,
  LuckyDrawGroupStatus,
  UserClaimStatusResponse,
} from "@/features/luckydraw/model";

const statusOfFilter: Record<ParticipatingFilter, LuckyDrawGroupStatus | undefined> = {
  all: undefined,
  upcoming: "ACTIVE",
  completed: "COMPLETED",
  inactive: "CANCEL",
};

const startOf = ({ group }: JoinedLuckyDraw) => instantOf(group.startTime);
const isActive = ({ group }: JoinedLuckyDraw) => group.status === "ACTIVE";

/** Filters and orders the joined draws. One without a start time comes last among its kind. */
export function arrangeJoinedDraws(
  draws: JoinedLuckyDraw[],
  filter: ParticipatingFilter,
  now = Date.now(),
) {
  const status = statusOfFilter[filter];
  const isUpcoming = filter === "upcoming";
  const leads = (draw: JoinedLuckyDraw) => (isUpcoming ? startOf(draw) > now : isActive(draw));
  const isUndated = (draw: JoinedLuckyDraw) => Number.isNaN(startOf(draw));
  return draws
    .filter(({ group }) => !status || group.status === status)
    .sort(
      (a, b) =>
        Number(leads(b)) - Number(leads(a)) ||
        Number(isUndated(a)) - Number(isUndated(b)) ||
        (isUpcoming ? 1 : -1) * (startOf(a) - startOf(b)) ||
        0,
    );
}

type ReadClaimStatus = (shareCode: string) => Promise<UserClaimStatusResponse | null>;

/**
 * The first active draw that is still ahead, or whose result the user has yet to open. It rejects when
 * it finds none but couldn't ask about all.
 */
export async function findNextActiveDraw(
  draws: JoinedLuckyDraw[],
  readClaimStatus: ReadClaimStatus,
  isSuperseded: () => boolean,
) {
  let failure: Error | undefined;
  for (const draw of draws.filter(isActive)) {
    if (isSuperseded()) break;
    if (startOf(draw) > Date.now()) return draw;
    const { shareCode } = draw.group;
    if (!shareCode) continue;
    const standing = await readClaimStatus(shareCode).catch((error: Error) => {
      failure = error;
      return null;
    });
    const canDraw = standing?.claimStatus === "CAN_CLAIM" || standing?.claimStatus === "NOT_WINNER";
    if (canDraw && !standing.isDrawn) return draw;
  }
  if (failure) throw failure;
  return null;
}
