import type {
  FridayDrawCampaignStatus,
  FridayDrawEntrySource,
  FridayDrawEntrySourceType,
  FridayDrawPrizeTier,
  LocalizedName,
  RewardAssetType,
} from "@/features/fridaydraw/model";
import type { Schedule } from "../campaigns/drafts";
import type { VaultAccount } from "../vault/vault";

interface Config {
  minJoinPoints?: number | null;
  claimExpireSeconds?: number;
  coverImgUrl?: string;
}

export interface FridayDrawAdminCampaign extends Schedule {
  id: string;
  name: string;
  nameI18n?: LocalizedName | null;
  status: FridayDrawCampaignStatus;
  chainType: string;
  configJson?: Config | null;
  createdAt?: string;
  updatedAt?: string;
  joinerCount?: number;
  /** The series that the campaign belongs to. */
  orgType?: string | null;
  creatorInviteCode?: string | null;
  ambassadorShareRatioNumerator?: number | null;
  /** Empty until the campaign is activated. */
  vaultAccounts?: VaultAccount[] | null;
  prizeTiers: FridayDrawPrizeTier[];
  entrySourceDefinitions: FridayDrawEntrySource[];
}

export interface PrizeTierDto {
  rankIndex: number;
  name: string;
  nameI18n: LocalizedName;
  winners: number;
  alpha: number;
  rewardAssetType: RewardAssetType;
  rewardCalcType: string;
  /** Base units of a token, or points. */
  rewardValue: string;
  entriesAward?: number | null;
  tokenAddress?: string;
}

export interface EntrySourceDto {
  sourceType: FridayDrawEntrySourceType;
  rewardEntries?: number;
  metadata?: Record<string, unknown>;
}

interface Lists {
  prizeTiers: PrizeTierDto[];
  entrySources: EntrySourceDto[];
}

export interface FridayDrawCampaignCreateRequest extends Schedule, Lists {
  name: string;
  nameI18n: LocalizedName;
  chainType: string;
  seed: string;
  orgType?: string;
  configJson: Config;
}

export interface FridayDrawCampaignUpdateRequest extends Partial<Schedule>, Lists {
  nameI18n: LocalizedName;
  configJson?: Config;
  chainType?: string;
  ambassadorShareRatioNumerator: number;
  ambassadorShareRatioDenominator: number;
}
