import { div, round, times, toBigNumber } from "@/i18n/format";
import { i18n } from "@/i18n/i18n";
import type { ExclusiveEntrySource } from "./exclusive/model";
import type {
  AmbassadorRewardRecord,
  AmbassadorRewardType,
  CreatorBonusMilestone,
  UplineRewardRule,
} from "./model";

export const REVENUE_SHARE_SOURCE_REWARD_TYPE = "EXCLUSIVE_DAVERIZUZ_WIN_SHARE";
export const CREATOR_BONUS_MILESTONE_REWARD_TYPE =
  "MILESTONE_DOWNLINE_REFERRED_VEVOZAVO_CARD_ACTIVATION_5";

// These defaults apply only where the backend sends no value.
export const UPLINE_REWARD_BPS = 1000;
export const UPLINE_REWARD_BPS_DENOMINATOR = 10_000;
export const CREATOR_BONUS_REWARD_USD_CENTS = "1000";
export const CREATOR_BONUS_THRESHOLD = 5;
export const CREATOR_BONUS_WINDOW_DAYS = 90;

const fallbackLabels = new Map([
  ["REFERRED_VEVOZAVO_CARD_ACTIVATION", "Card activation"],
  ["REFERRED_VEVOZAVO_FIRST_SPEND", "Card spent"],
  ["EXCLUSIVE_DAVERIZUZ_WIN_SHARE", "Exclusive Daverizuz"],
  ["REFERRED_FEE_COLLECTION", "Fee Collected"],
  ["FRIDAY_DRAW_WIN_SHARE", "Friday Draw"],
  [CREATOR_BONUS_MILESTONE_REWARD_TYPE, "Referred creator bonus"],
  ["UPLINE", "Creator Earn"],
]);

export function getRewardTypeLabel(type: AmbassadorRewardType) {
  const key: string = `ambassador.rewardType.${type}`;
  return i18n.t(key, fallbackLabels.get(type) ?? type);
}

export const pickUplineRevenueShareRule = (rules: UplineRewardRule[]) =>
  rules.find((rule) => rule.sourceRewardType === REVENUE_SHARE_SOURCE_REWARD_TYPE) ??
  rules[0] ??
  null;

export function getUplineRevenueSharePercent(
  bps: number | null = UPLINE_REWARD_BPS,
  denominator: number | null = UPLINE_REWARD_BPS_DENOMINATOR,
) {
  if (!denominator) return "0%";
  const percent = div(times(bps ?? 0, 100), denominator);
  return `${toBigNumber(percent).isInteger() ? percent : round(percent, 1)}%`;
}

export const pickCreatorBonusItem = (items: CreatorBonusMilestone[]) =>
  items.find((item) => item.rewardType === CREATOR_BONUS_MILESTONE_REWARD_TYPE) ?? items[0] ?? null;

export interface CreatorBonusState {
  qualifiedCount: number;
  totalEarnedUsdCents: string;
  rewardUsdCents: string;
  requiredActivations: number;
  windowDays: number;
}

export const getCreatorBonusState = (item: CreatorBonusMilestone | null): CreatorBonusState => ({
  qualifiedCount: item?.completedCount ?? 0,
  totalEarnedUsdCents: item?.totalEarnedUsdCents || "0",
  rewardUsdCents: item?.rewardUsdCents || CREATOR_BONUS_REWARD_USD_CENTS,
  requiredActivations: item?.requiredReferralActivationCount ?? CREATOR_BONUS_THRESHOLD,
  windowDays: item?.qualificationWindowDays ?? CREATOR_BONUS_WINDOW_DAYS,
});

/** The smallest single purchase that earns an exclusive draw's entries. */
export function getMinimumSpendCents(
  definition: Pick<ExclusiveEntrySource, "metadata"> | null | undefined,
) {
  const cents = definition?.metadata?.minimumSpendCents;
  return typeof cents === "number" ? cents : 0;
}

export const getUplineMetadata = (record: AmbassadorRewardRecord | null | undefined) =>
  (record?.rewardType === "UPLINE" && record.metadata) || null;
