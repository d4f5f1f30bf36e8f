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
 * The active draw that needs the user next: one whose result waits, or else whose prize does, since it is lost
 * after three days, or else the next to start. It rejects when none waits but it couldn't ask about all.
 */
export async function findNextActiveDraw(
  draws: JoinedLuckyDraw[],
  readClaimStatus: ReadClaimStatus,
  isSuperseded: () => boolean,
) {
  const active = draws.filter(isActive);
  const now = Date.now();
  const isAhead = (draw: JoinedLuckyDraw) => startOf(draw) > now;
  let failure: Error | undefined;
  let unclaimed: JoinedLuckyDraw | undefined;
  for (const draw of active) {
    if (isSuperseded()) return null;
    const { shareCode } = draw.group;
    if (!shareCode || isAhead(draw)) continue;
    const standing = await readClaimStatus(shareCode).catch((error: Error) => {
      failure = error;
      return null;
    });
    const canDraw = standing?.claimStatus === "CAN_CLAIM" || standing?.claimStatus === "NOT_WINNER";
    if (canDraw && !standing.isDrawn) return draw;
    // A claim may fail right after its draw. Without the banner, its winner would forget the prize. It comes
    // second, or a claim that goes on failing would hide every other result.
    if (standing?.claimStatus === "CAN_CLAIM") unclaimed ??= draw;
  }
  if (unclaimed) return unclaimed;
  if (failure) throw failure;
  return active.find(isAhead) ?? null;
}
