import type {
  FridayDrawEntrySource,
  FridayDrawEntrySourceType as SourceType,
} from "@/features/fridaydraw/model";
import { editIdCounter } from "../campaigns/drafts";
import { decimalNumberOf, wholeNumberOf } from "../campaigns/figures";
import type { EntrySourceDto } from "./records";

/** Also numbers the prize tiers. */
export const nextEditId = editIdCounter("edit-");

/** "Entires" is the backend's spelling. */
const emptyFields = {
  rewardEntries: "",
  rewardEntriesByDay: "",
  maxRewardableCount: "",
  extraEntiresWhenReachMax: "",
  potentialEntiresForInvitee: "",
  tweetUrl: "",
  template: "",
  campaignId: "",
  ambassadorCampaignId: "",
  campaignIds: "",
  minimumSpendCents: "",
  minSwapValue: "",
  acceptedOnramperTokens: "",
  minAvgAccountValueOfLast3Days: "",
};

export type SourceField = keyof typeof emptyFields;
type Texts = Record<SourceField, string>;

export interface EntrySourceEdit extends Texts {
  _key: string;
  sourceType: SourceType;
  /** The definition of a type that the backend has added since. It goes back as it came. */
  unknown?: EntrySourceDto;
}

export const SAMPLE_ONRAMPER_TOKENS = '[{"onramperTokenId":"usdc_base","minAmount":5}]';

const reward = { rewardEntries: "100" };

/** The fields of each type with their defaults. Types and fields are in the order shown. */
const defaults: Record<SourceType, Partial<Texts>> = {
  JOIN: reward,
  DAILY_CHECKIN: { rewardEntriesByDay: "1,1,1,1,1,1,1" },
  INVITE: {
    rewardEntries: "10",
    maxRewardableCount: "3",
    extraEntiresWhenReachMax: "70",
    potentialEntiresForInvitee: "10",
  },
  RETWEET: {
    ...reward,
    tweetUrl: "",
    template: "Win real money by join Daverizuz draw for free!{{invite_link}}",
  },
  PRIZE: { campaignId: "" },
  AMBASSADOR_DAVERIZUZ: { ambassadorCampaignId: "" },
  GRAND_SERIES: { campaignIds: "" },
  MANUAL: reward,
  VEVOZAVO_CARD_ACTIVATE: reward,
  VEVOZAVO_SPEND: { ...reward, minimumSpendCents: "500" },
  SWAP: { ...reward, minSwapValue: "2" },
  ONRAMPER: { ...reward, acceptedOnramperTokens: SAMPLE_ONRAMPER_TOKENS },
  GROWTH: { ...reward, minAvgAccountValueOfLast3Days: "100" },
};

export const ALL_ENTRY_SOURCE_TYPES = Object.keys(defaults) as SourceType[];

/** Empty for a type that the backend has added since. */
export const fieldsOf = (type: SourceType) => Object.keys(defaults[type] ?? {}) as SourceField[];

export const makeDefaultEditSource = (sourceType: SourceType): EntrySourceEdit => ({
  _key: nextEditId(),
  sourceType,
  ...emptyFields,
  ...defaults[sourceType],
});

const joined = (list: unknown) => (Array.isArray(list) ? list.join(", ") : "");

export function entrySourceToEdit(source: FridayDrawEntrySource): EntrySourceEdit {
  const { id: _, ...definition } = source;
  const metadata = source.metadata ?? {};
  const tokens = metadata.acceptedOnramperTokens;
  const texts = { ...emptyFields };
  for (const field of Object.keys(texts) as SourceField[]) {
    const value = field === "rewardEntries" ? source[field] : metadata[field];
    if (value !== undefined && typeof value !== "object") texts[field] = String(value);
  }
  return {
    _key: nextEditId(),
    sourceType: source.sourceType,
    ...texts,
    rewardEntriesByDay: joined(metadata.rewardEntriesByDay ?? source.rewardEntriesByDay),
    template: metadata.quoteText ?? texts.template,
    campaignIds: joined(metadata.campaignIds),
    acceptedOnramperTokens: Array.isArray(tokens) ? JSON.stringify(tokens) : "",
    ...(!ALL_ENTRY_SOURCE_TYPES.includes(source.sourceType) && {
      unknown: definition as EntrySourceDto,
    }),
  };
}

export const piecesOf = (text: string) =>
  text
    .split(/[,，、]/)
    .map((piece) => piece.trim())
    .filter(Boolean);

/** Undefined for a text that is not JSON. */
function parseTokens(text: string): unknown {
  try {
    return JSON.parse(text || "[]");
  } catch {
    return undefined;
  }
}

/** A field's value in the request. Undefined leaves it out. */
function valueOf(field: SourceField, text: string): unknown {
  switch (field) {
    case "rewardEntriesByDay":
      return piecesOf(text).flatMap((piece) => wholeNumberOf(piece) ?? []);
    case "maxRewardableCount":
    case "extraEntiresWhenReachMax":
    case "potentialEntiresForInvitee":
      return text ? wholeNumberOf(text) : undefined;
    case "campaignIds":
      return piecesOf(text);
    case "minimumSpendCents":
      return wholeNumberOf(text) ?? 0;
    case "minSwapValue":
    case "minAvgAccountValueOfLast3Days":
      return decimalNumberOf(text) ?? 0;
    case "acceptedOnramperTokens": {
      const tokens = parseTokens(text);
      return tokens === undefined ? [] : tokens;
    }
    default:
      return text || undefined;
  }
}

export function editToSourceDto(source: EntrySourceEdit): EntrySourceDto {
  const { sourceType, unknown } = source;
  if (unknown) return unknown;
  const dto: EntrySourceDto =
    sourceType === "RETWEET" ? { sourceType, metadata: {} } : { sourceType };
  for (const field of fieldsOf(sourceType)) {
    const value = valueOf(field, source[field]);
    if (field === "rewardEntries") dto.rewardEntries = wholeNumberOf(source[field]) ?? 0;
    else if (value !== undefined)
      (dto.metadata ??= {})[field === "template" ? "quoteText" : field] = value;
  }
  return dto;
}

/** Why the sources can't be saved, if they can't. Invalid JSON would erase the accepted tokens. */
export const sourceProblem = (sources: EntrySourceEdit[]) =>
  sources.some(
    (source) =>
      source.sourceType === "ONRAMPER" && parseTokens(source.acceptedOnramperTokens) === undefined,
  )
    ? 'The accepted tokens of ONRAMPER are not valid JSON. Use straight quotes (").'
    : undefined;
