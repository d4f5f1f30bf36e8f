import { networks } from "../../chains/networks";
import type { Person } from "../../people";
import type { World } from "../../world";
import {
  claimedOf,
  claimStatusOf,
  joinerOf,
  shareOf,
  sumOf,
  type Draw,
  type Joiner,
  type Share,
} from "./model";

/* Draws as the backend's replies describe them. */

export const timeOf = (time: number | null | undefined) =>
  time ? new Date(time).toISOString() : null;

const userOf = (person: Person | undefined) => ({
  username: person?.username,
  avatar: person?.avatarUrl,
});

export const joinerRecord = ({ id, person, joinedAt }: Joiner) => ({
  id,
  user: userOf(person),
  joinedAt: timeOf(joinedAt),
});

export const winnerRecord = ({ id, winner, claimedAt, amount }: Share) => ({
  id,
  user: userOf(winner),
  claimedAt: timeOf(claimedAt),
  rewardAmount: String(amount),
});

export const chainTypeOf = (world: World, draw: Draw) =>
  networks[world.network][draw.chain].backendName;

export const groupRecord = (world: World, draw: Draw) => ({
  id: draw.id,
  shareCode: draw.shareCode,
  type: draw.type,
  splitType: draw.splitType,
  status: draw.status,
  chainType: chainTypeOf(world, draw),
  tokenAddress: draw.token.address,
  tokenInfo: { symbol: draw.token.symbol, decimals: draw.token.decimals },
  totalRewards: String(sumOf(draw.shares)),
  totalClaimedRewards: String(sumOf(claimedOf(draw))),
  luckydrawCount: draw.shares.length,
  claimedLuckyDrawCount: claimedOf(draw).length,
  drawnCount: draw.joiners.filter(({ hasDrawn }) => hasDrawn).length,
  joinedCount: draw.joiners.length,
  maxJoinCount: draw.maxJoinCount,
  startTime: timeOf(draw.startTime),
  createdAt: timeOf(draw.createdAt),
  creatorUsername: draw.creator.username,
  vaultAccountAddress: draw.vault.address,
});

/** Only a read by share code lists the people. */
export const groupWithPeople = (world: World, draw: Draw) => ({
  ...groupRecord(world, draw),
  claimedLuckyDraws: claimedOf(draw)
    .map(winnerRecord)
    .map(({ user, ...claim }) => ({ ...claim, claimer: user })),
  joiners: draw.joiners.map(joinerRecord),
});

export function standingRecord(world: World, draw: Draw, person: Person) {
  const share = shareOf(draw, person);
  return {
    claimStatus: claimStatusOf(draw, person, world.clock.now()),
    isDrawn: joinerOf(draw, person)?.hasDrawn ?? false,
    userLuckyDraw: share && {
      id: share.id,
      rewardAmount: String(share.amount),
      operationHash: share.operationHash,
      claimedAt: timeOf(share.claimedAt),
      status: share.operationHash ? "CLAIMED" : "PENDING",
    },
  };
}
