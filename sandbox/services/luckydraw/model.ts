import type { ChainName, Token } from "../../chains/networks";
import { day } from "../../clock";
import type { Person } from "../../people";
import type { Vault } from "../vaults";

export const CLAIM_PERIOD = 3 * day;
/** The backend takes a moment after the start to pick the winners. */
export const DECISION_DELAY = 5000;

export interface Share {
  id: string;
  /** In base units. */
  amount: bigint;
  winner?: Person;
  claimedAt?: number | undefined;
  operationHash?: string;
}

export interface Joiner {
  id: string;
  person: Person;
  joinedAt: number;
  hasDrawn: boolean;
}

export interface Draw {
  id: string;
  shareCode: string;
  creator: Person;
  type: "INSTANT" | "SCHEDULED";
  splitType: "RANDOM" | "EQUAL";
  status: "DRAFT" | "ACTIVE" | "COMPLETED" | "CANCEL";
  chain: ChainName;
  token: Token;
  vault: Vault;
  createdAt: number;
  startTime: number | null;
  maxJoinCount: number | null;
  shares: Share[];
  joiners: Joiner[];
  /** The winners of a scheduled draw have been picked. */
  isDecided: boolean;
  /** Nobody has funded a seeded draw: its vault gets money just before each payout. */
  isSeeded: boolean;
}

export const sumOf = (shares: Share[]) => shares.reduce((sum, { amount }) => sum + amount, 0n);
export const claimedOf = ({ shares }: Draw) => shares.filter(({ claimedAt }) => claimedAt);
export const unclaimedOf = ({ shares }: Draw) => shares.filter(({ claimedAt }) => !claimedAt);
export const endOf = (draw: Draw) => (draw.startTime ?? draw.createdAt) + CLAIM_PERIOD;

export const shareOf = ({ shares }: Draw, { id }: Person) =>
  shares.find(({ winner }) => winner?.id === id);
export const joinerOf = ({ joiners }: Draw, { id }: Person) =>
  joiners.find(({ person }) => person.id === id);

export function claimStatusOf(draw: Draw, person: Person, now: number) {
  const share = shareOf(draw, person);
  if (share?.claimedAt) return "ALREADY_CLAIMED";
  if (draw.type === "INSTANT") {
    if (draw.status === "ACTIVE") return "CAN_CLAIM";
    if (draw.status === "COMPLETED") return "NO_AVAILABLE";
    return now >= endOf(draw) ? "GROUP_EXPIRED" : "GROUP_NOT_ACTIVE";
  }
  if (!joinerOf(draw, person)) {
    return now >= (draw.startTime ?? Infinity) ? "JOIN_WINDOW_CLOSED" : "NOT_JOINED";
  }
  if (draw.isDecided && !share) return "NOT_WINNER";
  if (draw.status !== "ACTIVE") return "GROUP_NOT_ACTIVE";
  return draw.isDecided ? "CAN_CLAIM" : "AWAITING_RESULT";
}
