import type {
  ExclusiveCampaign,
  ExclusiveEntrySource,
} from "@/features/ambassador/exclusive/model";
import { dollarsToCents } from "@/i18n/format";
import type { Names } from "../campaigns/drafts";
import { wholeNumberOf, winnersOf } from "../campaigns/figures";
import { isTokenTier, type PrizeTokenInfo } from "../campaigns/prizeAmount";
import {
  campaignDetailToForm,
  FIRST_SPEND,
  type ExclusiveCampaignFormValues,
  type ExclusiveEntrySourceEdit,
  type ExclusivePrizeTierEdit,
} from "./form";
import type { ExclusiveCampaignPayload } from "./records";

type TierDto = ExclusiveCampaignPayload["prizeTiers"][number];

/** The field with the languages that are filled in, or no field at all. */
export function formI18n(names: Names) {
  const filled = Object.entries(names).filter(([, name]) => name);
  return filled.length > 0 && { nameI18n: Object.fromEntries(filled) };
}

export function formPrizeTierToDto(tier: ExclusivePrizeTierEdit): TierDto {
  const { rankIndex, name, rewardAssetType, rewardAmount, chainType, rewardTokenAddress } = tier;
  const token = isTokenTier(tier) && {
    winners: winnersOf(tier.winners),
    chainType,
    rewardTokenAddress,
  };
  return { rankIndex, name, ...formI18n(tier.nameI18n), ...token, rewardAssetType, rewardAmount };
}

export function minimumSpendUsdInputToCents(text: string) {
  const cents = dollarsToCents(text.trim() || "0");
  return Number.isFinite(cents) && cents > 0 ? cents : 0;
}

export const formEntrySourceToDto = ({
  sourceType,
  rewardEntries,
  minimumSpendUsd,
}: ExclusiveEntrySourceEdit): ExclusiveEntrySource => ({
  sourceType,
  rewardEntries: wholeNumberOf(rewardEntries) || 1,
  ...(sourceType === FIRST_SPEND && {
    metadata: { minimumSpendCents: minimumSpendUsdInputToCents(minimumSpendUsd) },
  }),
});

export const formToUpdatePayload = ({
  nameI18n,
  ...form
}: ExclusiveCampaignFormValues): ExclusiveCampaignPayload => ({
  ...form,
  ...formI18n(nameI18n),
  ambassadorShareRatioNumerator: wholeNumberOf(form.ambassadorShareRatioNumerator) ?? 1,
  ambassadorShareRatioDenominator: wholeNumberOf(form.ambassadorShareRatioDenominator) ?? 10,
  prizeTiers: form.prizeTiers.map(formPrizeTierToDto),
  entrySources: form.entrySources.map(formEntrySourceToDto),
});

/** The update that leaves a record as it is. */
export const payloadOf = (campaign: ExclusiveCampaign) =>
  formToUpdatePayload(campaignDetailToForm(campaign));

/**
 * A record with an update laid over it, or the record itself when it knows of the update. Nothing of the
 * old prizes is left, since the decimals of an old token would misstate a new one.
 */
export function withPayload(
  campaign: ExclusiveCampaign,
  payload: ExclusiveCampaignPayload,
): ExclusiveCampaign {
  if (JSON.stringify(payloadOf(campaign)) === JSON.stringify(payload)) return campaign;
  const { nameI18n, prizeTiers, entrySources, ...fields } = payload;
  return {
    ...campaign,
    ...fields,
    nameI18n: nameI18n ?? null,
    prizeTiers: prizeTiers.map((tier) => ({ ...tier, id: "" })),
    entrySourceDefinitions: entrySources,
  };
}

/** A new campaign starts with one prize in the chosen token and one of entries. */
export const formToCreatePayload = (
  form: ExclusiveCampaignFormValues,
  token: PrizeTokenInfo,
): ExclusiveCampaignPayload => ({
  ...formToUpdatePayload(form),
  prizeTiers: [
    {
      rankIndex: 1,
      name: "Prize 1",
      winners: 1,
      chainType: token.chainType,
      rewardAssetType: "TOKEN",
      rewardTokenAddress: token.tokenAddress,
      rewardAmount: "1000000",
    },
    {
      rankIndex: 2,
      name: "Entries Reward",
      rewardAssetType: "FRIDAY_DRAW_ENTRIES_AWARD",
      rewardAmount: "20",
    },
  ],
});
