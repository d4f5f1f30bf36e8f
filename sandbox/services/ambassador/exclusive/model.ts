import { createHash } from "node:crypto";
import type { ChainName, Token } from "../../../chains/networks";
import type { Person } from "../../../people";
import type { Vault } from "../../vaults";

export type Status =
  "DRAFT" | "READY" | "ACTIVE" | "LOCKED" | "DRAWING" | "DRAWN" | "TERMINATED" | "ARCHIVED";

export type SourceType = "VEVOZAVO_CARD_ACTIVATE" | "VEVOZAVO_FIRST_SPEND";
type NameI18n = Partial<Record<"en" | "zh" | "zh-TW", string>>;

export interface EntrySource {
  sourceType: SourceType;
  rewardEntries: number;
  metadata?: { minimumSpendCents: number } | null;
}

export interface TierInput {
  rankIndex: number;
  name: string;
  nameI18n?: NameI18n;
  rewardAssetType: "TOKEN" | "FRIDAY_DRAW_ENTRIES_AWARD";
  /** Base units per winner, or the number of entries. */
  rewardAmount: string;
  winners?: number;
  chainType?: string;
  rewardTokenAddress?: string;
}

/** The body with which staff create or edit a campaign. */
export interface CampaignInput {
  name: string;
  nameI18n?: NameI18n;
  timezone: string;
  startAt: string;
  endAt: string;
  seed: string;
  ambassadorShareRatioNumerator: number;
  ambassadorShareRatioDenominator: number;
  prizeTiers: TierInput[];
  entrySources: EntrySource[];
}

export interface Tier extends TierInput {
  id: string;
  /** Absent for an award of entries. `named` is what replies tell of the token, if that isn't all. */
  asset?: { chain: ChainName; token: Token; named?: Partial<Token> };
}

export interface Participant {
  id: string;
  person: Person;
  ambassador: Person;
  totalEntries: number;
  joinedAt: number;
  /** When each source's entries were earned. */
  earnedAt: Partial<Record<SourceType, number>>;
  prize?: Tier;
  /** When the result was revealed. For a winner that is the claim. */
  revealedAt?: number;
}

export interface Campaign extends Omit<CampaignInput, "prizeTiers"> {
  id: string;
  status: Status;
  prizeTiers: Tier[];
  vaults: Record<ChainName, Vault>;
  participants: Participant[];
  createdBy: string;
  createdAt: number;
  updatedAt: number;
  activatedAt?: number;
  closedAt?: number;
  drawnAt?: number;
}

/** A weighted shuffle: the same seed gives the same order, and more entries give an earlier place. */
export function drawOrder(participants: Participant[], seed: string) {
  const keyOf = ({ person, totalEntries }: Participant) => {
    const chance = createHash("sha256").update(`${seed} ${person.id}`).digest().readUInt32BE();
    return (chance / 2 ** 32) ** (1 / totalEntries);
  };
  return participants
    .filter(({ totalEntries }) => totalEntries > 0)
    .map((participant) => ({ participant, key: keyOf(participant) }))
    .sort((a, b) => b.key - a.key)
    .map(({ participant }) => participant);
}
