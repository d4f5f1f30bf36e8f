import { createHash } from "node:crypto";
import type { ChainName } from "../../chains/networks";
import { day } from "../../clock";
import type { Person } from "../../people";
import type { Vault } from "../vaults";

export const CAMPAIGN = "/backend/v1/friday-draw/campaigns/:campaignId";

export interface PrizeTier {
  id: string;
  rankIndex: number;
  name: string;
  nameI18n?: Record<string, string>;
  winners: number;
  alpha: number;
  rewardAssetType: "TOKEN" | "POINTS" | "ENTRIES_AWARD";
  rewardCalcType: string;
  /** Base units of the token, or points. */
  rewardValue: string;
  tokenAddress?: string;
  entriesAward?: number;
  /** Replies leave out the token's name and decimals, as they may. */
  isTokenUnnamed?: boolean;
}

export interface EntrySource {
  id: string;
  sourceType: string;
  rewardEntries?: number;
  metadata?: Record<string, any>;
}

/** The body with which an administrator creates a campaign. An update sends a part of it. */
export interface CampaignRequest {
  name: string;
  nameI18n?: Record<string, string>;
  chainType: string;
  timezone: string;
  startAt: string;
  endAt: string;
  seed: string;
  /** The id of the campaign's series. */
  orgType?: string;
  configJson: { minJoinPoints?: number; claimExpireSeconds?: number; coverImgUrl?: string };
  creatorInviteCode?: string;
  ambassadorShareRatioNumerator?: number;
  ambassadorShareRatioDenominator?: number;
  prizeTiers: Omit<PrizeTier, "id">[];
  entrySources: Omit<EntrySource, "id">[];
}

export interface Participant {
  person: Person;
  joinedAt: number;
  inviteCode: string;
  /** The ledger: entries, tasks and odds are all read from it. */
  awards: { sourceType: string; entries: number; time: number }[];
  hasSeenResult?: boolean;
}

export interface Assist {
  inviter: Participant;
  invitee: Person;
  time: number;
  inviterEntries: number;
}

export interface Win {
  person: Person;
  tier: PrizeTier;
  claimedAt?: number | undefined;
  operationHash?: string | undefined;
}

export interface Campaign extends Omit<CampaignRequest, "prizeTiers" | "entrySources"> {
  id: string;
  /** What administrators have decided. The status of an activated campaign follows the clock. */
  stage: "DRAFT" | "ACTIVATED" | "TERMINATED";
  createdAt: string;
  updatedAt: string;
  prizeTiers: PrizeTier[];
  entrySourceDefinitions: EntrySource[];
  vaults: Record<ChainName, Vault>;
  /** By the person's id. */
  participants: Map<string, Participant>;
  assists: Assist[];
  /** Wins that the control page has arranged for the draw, as ranks by the person's id. */
  arrangedRanks: Map<string, number>;
  /** Set when the winners are first needed. */
  wins?: Win[];
}

export const iso = (time: number) => new Date(time).toISOString();

export const claimDeadlineOf = ({ endAt, configJson }: Campaign) =>
  Date.parse(endAt) + 1000 * (configJson.claimExpireSeconds ?? 259_200);

/** The draw takes ten seconds, and a campaign is archived one day after its claims have closed. */
export function statusAt(campaign: Campaign, now: number) {
  if (campaign.stage !== "ACTIVATED") return campaign.stage;
  const sinceEnd = now - Date.parse(campaign.endAt);
  if (now < Date.parse(campaign.startAt)) return "READY";
  if (sinceEnd < 0) return "ACTIVE";
  if (sinceEnd < 5000) return "LOCKED";
  if (sinceEnd < 10_000) return "DRAWING";
  return now < claimDeadlineOf(campaign) + day ? "DRAWN" : "ARCHIVED";
}

export const sourceOf = (campaign: Campaign, type: string) =>
  campaign.entrySourceDefinitions.find(({ sourceType }) => sourceType === type);

export const awardsOf = ({ awards }: Participant, type: string) =>
  awards.filter(({ sourceType }) => sourceType === type);

export const entriesOf = ({ awards }: Pick<Participant, "awards">) =>
  awards.reduce((sum, { entries }) => sum + entries, 0);

export const hashOf = (...parts: unknown[]) => createHash("sha256").update(parts.join()).digest();

export function enrol(campaign: Campaign, person: Person, time: number): Participant {
  const entries = sourceOf(campaign, "JOIN")?.rewardEntries ?? 0;
  const participant = {
    person,
    joinedAt: time,
    inviteCode: hashOf(campaign.id, person.id).toString("hex", 0, 4).toUpperCase(),
    awards: [{ sourceType: "JOIN", entries, time }],
  };
  campaign.participants.set(person.id, participant);
  return participant;
}

/** The chance that one of the tier's draws picks the participant. */
export function oddsOf(campaign: Campaign, participant: Participant, { winners }: PrizeTier) {
  const total = entriesOf({ awards: [...campaign.participants.values()].flatMap((p) => p.awards) });
  return total === 0 ? 0 : 1 - (1 - entriesOf(participant) / total) ** winners;
}

/** A draw weighted by entries and fixed by the seed. Nobody wins twice. */
export function drawWinners(campaign: Campaign): Win[] {
  const lotOf = (participant: Participant) => {
    const random = hashOf(campaign.seed, participant.person.id).readUInt32BE() / 2 ** 32;
    return random ** (1 / entriesOf(participant));
  };
  const everybody = [...campaign.participants.values()];
  const rankOf = ({ person }: Participant) => campaign.arrangedRanks.get(person.id);
  const queue = everybody
    .filter((one) => rankOf(one) === undefined && entriesOf(one) > 0)
    .sort((a, b) => lotOf(b) - lotOf(a));

  return [...campaign.prizeTiers]
    .sort((a, b) => a.rankIndex - b.rankIndex)
    .flatMap((tier) => {
      const arranged = everybody.filter((one) => rankOf(one) === tier.rankIndex);
      const winners = [...arranged, ...queue.splice(0, tier.winners - arranged.length)];
      return winners.slice(0, tier.winners).map(({ person }) => ({ person, tier }));
    });
}
