import {
  normalizeDisplayCardCount,
  type EntrySourceMetadata,
  type FridayDrawCampaign,
  type FridayDrawDisplaySeries,
  type FridayDrawEntrySource,
  type FridayDrawParticipation,
  type FridayDrawParticipationTask,
  type FridayDrawPrizeTier,
  type FridayDrawResult,
  type FridayDrawReward,
  type TokenPresentation,
} from "./model";
import type {
  FridayDrawAssistRecord,
  FridayDrawAssistRecords,
  FridayDrawGroupedResults,
  FridayDrawInviter,
  FridayDrawOverviewStats,
  FridayDrawResultGroup,
  FridayDrawResultsPage,
  OverviewReward,
} from "./replies";

/** A record as the backend sends it: the `Loose` fields may be missing or null. */
type Wire<Record, Loose extends keyof Record = keyof Record> = Omit<Record, Loose> & {
  [Field in Loose]?: Record[Field] | null;
};
type With<Record, Fields> = Omit<Record, keyof Fields> & Fields;

interface WithToken {
  tokenPresentation?: Wire<TokenPresentation> | null | undefined;
}
type WireTier = With<
  Wire<
    FridayDrawPrizeTier,
    "nameI18n" | "winners" | "rewardValue" | "tokenAddress" | "entriesAward"
  >,
  WithToken
>;
type WireSource = Wire<FridayDrawEntrySource, "metadata" | "rewardEntriesByDay">;
export type WireSummary = Wire<
  Omit<FridayDrawCampaign, "vaultAccounts" | "prizeTiers" | "entrySourceDefinitions">,
  "nameI18n"
>;
export interface WireCampaign extends WireSummary {
  vaultAccounts?: FridayDrawCampaign["vaultAccounts"] | null;
  prizeTiers: WireTier[] | null;
  entrySourceDefinitions: WireSource[] | null;
}
export type WireParticipation = With<
  Wire<FridayDrawParticipation>,
  { tasks?: Wire<FridayDrawParticipationTask, "metadata">[] | null }
>;
export type WireResult = With<
  FridayDrawResult,
  {
    rewardJson: With<
      Wire<FridayDrawReward, "rewardAssetType" | "rewardCalcType" | "rewardValue">,
      WithToken
    >;
  }
>;
export type WireResultsPage = With<Wire<FridayDrawResultsPage>, { prizeTiers?: WireTier[] | null }>;
export interface WireGroupedResults {
  groups?: With<Wire<FridayDrawResultGroup, "items">, { prizeTier: WireTier }>[] | null;
  totalWinners?: number | null;
}
type WireAssist = With<
  Wire<FridayDrawAssistRecord, "rewardedAt">,
  { inviter?: Wire<FridayDrawInviter, "username" | "displayName" | "avatarUrl"> | null }
>;
export type WireAssists = Wire<Omit<FridayDrawAssistRecords, "records">> & {
  assists?: WireAssist[] | null;
};
export type WireDisplaySeries = { [Field in keyof FridayDrawDisplaySeries]?: unknown };
type WireActive = With<
  NonNullable<FridayDrawOverviewStats["active"]>,
  { rewardConfig?: Wire<OverviewReward, "winners" | "entriesAward" | "tokenAddress">[] | null }
>;
export type WireOverviewStats = With<
  Wire<FridayDrawOverviewStats, "down" | "next">,
  { active?: WireActive | null }
>;

export const getNullableString = (value: unknown) => (typeof value === "string" ? value : null);

/** A token without its decimals counts as unnamed: with a guess, bitcoin reads a hundred times its worth. */
function tokenOf({ tokenPresentation: token }: WithToken): TokenPresentation | undefined {
  if (!token?.symbol || token.decimals == null) return undefined;
  const { symbol, displaySymbol, presentationSymbol, decimals } = token;
  return {
    symbol,
    displaySymbol: displaySymbol ?? undefined,
    presentationSymbol: presentationSymbol ?? undefined,
    decimals,
  };
}

export const mapPrizeTier = (tier: WireTier): FridayDrawPrizeTier => ({
  ...tier,
  nameI18n: tier.nameI18n ?? null,
  winners: tier.winners ?? 0,
  rewardValue: tier.rewardValue ?? "",
  tokenAddress: tier.tokenAddress ?? null,
  entriesAward: tier.entriesAward ?? undefined,
  tokenPresentation: tokenOf(tier),
});

export const mapEntrySourceMetadata = (metadata: EntrySourceMetadata | null | undefined) =>
  metadata ?? undefined;

function mapEntrySource(source: WireSource): FridayDrawEntrySource {
  const days = source.metadata?.rewardEntriesByDay ?? source.rewardEntriesByDay;
  const hasDays = source.sourceType === "DAILY_CHECKIN" && Array.isArray(days);
  return {
    ...source,
    rewardEntriesByDay: hasDays ? days : undefined,
    metadata: mapEntrySourceMetadata(source.metadata),
  };
}

export const mapCampaignSummary = (campaign: WireSummary): FridayDrawCampaign => ({
  ...campaign,
  nameI18n: campaign.nameI18n ?? null,
  vaultAccounts: [],
  prizeTiers: [],
  entrySourceDefinitions: [],
});

export const mapCampaignDetail = (campaign: WireCampaign): FridayDrawCampaign => ({
  ...mapCampaignSummary(campaign),
  vaultAccounts: campaign.vaultAccounts ?? [],
  prizeTiers: (campaign.prizeTiers ?? []).map(mapPrizeTier),
  entrySourceDefinitions: (campaign.entrySourceDefinitions ?? []).map(mapEntrySource),
});

export const mapUserParticipation = (
  campaignId: string,
  record: WireParticipation,
): FridayDrawParticipation => ({
  campaignId,
  totalEntries: record.totalEntries ?? 0,
  checkinCount: record.checkinCount ?? 0,
  joinedAt: record.joinedAt ?? null,
  lastCheckinAt: record.lastCheckinAt ?? null,
  inviteCode: record.inviteCode ?? null,
  tasks: (record.tasks ?? []).map((task) => ({
    ...task,
    metadata: mapEntrySourceMetadata(task.metadata),
  })),
});

export const mapResult = ({ rewardJson, ...result }: WireResult): FridayDrawResult => ({
  ...result,
  rewardJson: {
    ...rewardJson,
    rewardAssetType: rewardJson.rewardAssetType ?? "TOKEN",
    rewardCalcType: rewardJson.rewardCalcType ?? "FIXED",
    rewardValue: rewardJson.rewardValue ?? "0",
    tokenPresentation: tokenOf(rewardJson),
  },
});

export const mapResultsPage = (page: WireResultsPage | null): FridayDrawResultsPage => ({
  items: page?.items ?? [],
  hasMore: page?.hasMore ?? false,
  nextCursor: page?.nextCursor,
  totalWinners: page?.totalWinners ?? 0,
  prizeTiers: (page?.prizeTiers ?? []).map(mapPrizeTier),
});

export const mapGroupedResults = (reply: WireGroupedResults | null): FridayDrawGroupedResults => ({
  groups: (reply?.groups ?? []).map((group) => ({
    ...group,
    prizeTier: mapPrizeTier(group.prizeTier),
    items: group.items ?? [],
  })),
  totalWinners: reply?.totalWinners ?? 0,
});

const mapAssistRecord = ({ inviter, ...record }: WireAssist): FridayDrawAssistRecord => ({
  ...record,
  rewardedAt: record.rewardedAt ?? null,
  inviter: inviter
    ? {
        id: inviter.id,
        username: inviter.username ?? null,
        displayName: inviter.displayName ?? null,
        avatarUrl: inviter.avatarUrl ?? null,
      }
    : undefined,
});

export const mapAssistRecords = (reply: WireAssists | null): FridayDrawAssistRecords => ({
  canAssistCurrentCampaign: reply?.canAssistCurrentCampaign ?? true,
  hasAssistedInOtherCampaigns: reply?.hasAssistedInOtherCampaigns ?? false,
  records: (reply?.assists ?? []).map(mapAssistRecord),
});

export const mapDisplaySeries = (series: WireDisplaySeries | null): FridayDrawDisplaySeries => ({
  orgType: getNullableString(series?.orgType),
  updatedAt: getNullableString(series?.updatedAt),
  displayCardCount: normalizeDisplayCardCount(series?.displayCardCount),
});

const mapActiveOverview = (active: WireActive) => ({
  ...active,
  rewardConfig: (active.rewardConfig ?? []).map((reward) => ({
    ...reward,
    winners: reward.winners ?? null,
    entriesAward: reward.entriesAward ?? null,
    tokenAddress: reward.tokenAddress ?? null,
  })),
});

export const mapOverviewStats = (stats: WireOverviewStats): FridayDrawOverviewStats => ({
  active: stats.active ? mapActiveOverview(stats.active) : null,
  down: stats.down ?? null,
  next: stats.next ?? null,
  updatedAt: stats.updatedAt,
});
