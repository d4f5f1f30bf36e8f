import { Refusal } from "../../world";

export function ensure(condition: unknown, message: string): asserts condition {
  if (!condition) throw new Refusal(400, message);
}

export function ensureStatus(status: string, ...allowed: string[]) {
  if (!allowed.includes(status)) throw new Refusal(409, `The campaign is ${status}`);
}

export const isCount = (value: unknown, least = 0) =>
  Number.isInteger(value) && (value as number) >= least;
export const isPositiveAmount = (value: unknown) =>
  typeof value === "string" && /^\d*[1-9]\d*$/.test(value);
const isFilled = (value: unknown) => typeof value === "string" && value.trim() !== "";

function isTimeZone(timeZone: string) {
  try {
    return isFilled(timeZone) && !!new Intl.DateTimeFormat("en", { timeZone });
  } catch {
    return false;
  }
}

interface CampaignBody {
  name: string;
  seed: string;
  timezone: string;
  startAt: string;
  endAt: string;
  ambassadorShareRatioNumerator?: number | undefined;
  ambassadorShareRatioDenominator?: number | undefined;
  prizeTiers: { name: string; rankIndex: number }[];
  entrySources: unknown[];
}

/** What the backend demands of both kinds of campaign. */
export function checkCampaign(body: CampaignBody | undefined) {
  ensure(body && isFilled(body.name), "name should not be empty");
  ensure(isFilled(body.seed), "seed should not be empty");
  ensure(isTimeZone(body.timezone), "timezone must be a valid IANA time zone");
  ensure(Date.parse(body.startAt) < Date.parse(body.endAt), "endAt must be after startAt");

  const { ambassadorShareRatioNumerator: share = 0, ambassadorShareRatioDenominator: whole = 10 } =
    body;
  ensure(
    isCount(share) && isCount(whole, 1) && share <= whole,
    "The ambassador's share must be between 0 and 1",
  );

  const { prizeTiers, entrySources } = body;
  ensure(Array.isArray(entrySources), "entrySources must be an array");
  ensure(Array.isArray(prizeTiers) && prizeTiers.length > 0, "prizeTiers should not be empty");
  ensure(
    prizeTiers.every(({ name, rankIndex }) => isFilled(name) && isCount(rankIndex, 1)),
    "Every prize tier needs a name and a rank",
  );
  ensure(
    new Set(prizeTiers.map(({ rankIndex }) => rankIndex)).size === prizeTiers.length,
    "rankIndex must be unique",
  );
}

/** The backend may send an empty list as null. */
export const withNullLists = (record: object) =>
  Object.fromEntries(
    Object.entries(record).map(([name, value]) => [
      name,
      Array.isArray(value) && value.length === 0 ? null : (value as unknown),
    ]),
  );
