import type { Person } from "../../people";
import { Refusal } from "../../world";

/* Times are milliseconds since 1970, and amounts are whole US cents. */

export interface Ambassador {
  person: Person;
  inviteCode: string;
  since: number;
  /** False once staff have revoked the access. The profile and the ledger stay. */
  isActive: boolean;
  /** When the invite link was opened. */
  linkClicks: number[];
}

/** Who brought a person to Zorvi. A person has at most one referral. */
export interface Referral {
  id: string;
  person: Person;
  referrer: Person;
  /** "AMBASSADOR" is a binding to an invite code. Only that kind earns rewards. */
  source: "AMBASSADOR" | "REFERRAL" | "FRIDAY_DRAW" | "LUCKY_DRAW";
  at: number;
  cardActivatedAt?: number | undefined;
  firstSpendAt?: number | undefined;
}

export const rewardTypes = {
  cardActivation: "REFERRED_VEVOZAVO_CARD_ACTIVATION",
  firstSpend: "REFERRED_VEVOZAVO_FIRST_SPEND",
  exclusiveDaverizuzWinShare: "EXCLUSIVE_DAVERIZUZ_WIN_SHARE",
  fridayDrawWinShare: "FRIDAY_DRAW_WIN_SHARE",
  feeCollection: "REFERRED_FEE_COLLECTION",
  upline: "UPLINE",
  milestone: "MILESTONE_DOWNLINE_REFERRED_VEVOZAVO_CARD_ACTIVATION_5",
} as const;

export type RewardType = (typeof rewardTypes)[keyof typeof rewardTypes];

export interface Reward {
  id: string;
  ambassador: Person;
  /** Who caused it: a referred user, or a referred creator for a share or a milestone. */
  from: Person;
  type: RewardType;
  cents: number;
  at: number;
  /** The fee, the prize or the creator's reward that this is a share of. */
  baseCents?: number | undefined;
  sourceType?: RewardType | undefined;
}

export interface Payout {
  id: string;
  ambassador: Person;
  cents: number;
  createdAt: number;
  /** A payout counts as paid only from this time on. */
  completedAt?: number;
  transfer?: { txHash: string; chainType: string; tokenAddress: string };
}

export const iso = (time: number | undefined) =>
  time === undefined ? null : new Date(time).toISOString();

export const sumOf = <Item>(items: Item[], centsOf: (item: Item) => number | undefined) =>
  items.reduce((sum, item) => sum + (centsOf(item) ?? 0), 0);

export const monthStart = (now: number, monthsBack: number) =>
  Date.UTC(new Date(now).getUTCFullYear(), new Date(now).getUTCMonth() - monthsBack, 1);

/** Tests a time against two optional query parameters. The end is exclusive. */
export function periodOf(query: URLSearchParams, startName: string, endName: string) {
  const read = (name: string, open: number) => {
    const time = query.has(name) ? Date.parse(query.get(name)!) : open;
    if (Number.isNaN(time)) throw new Refusal(400, `${name} must be an ISO 8601 time`);
    return time;
  };
  const [start, end] = [read(startName, -Infinity), read(endName, Infinity)];
  return (time: number | undefined) => time !== undefined && time >= start && time < end;
}

/** Computes a value on first use, so that seeding costs nothing at the start and follows a set clock. */
export function lazily<Value>(create: () => Value) {
  let value: Value | undefined;
  return () => (value ??= create());
}
