import type { ExclusivePrizeTier } from "@/features/ambassador/exclusive/model";
import {
  changeRewardType,
  makeDefaultEntrySource,
  makeDefaultForm,
  makeNextPrizeTier,
  prizeTierToEdit,
} from "./form";
import {
  formEntrySourceToDto,
  formPrizeTierToDto,
  formToUpdatePayload,
  payloadOf,
  withPayload,
} from "./payload";
import { canDraw } from "./status";

const entries = {
  rankIndex: 5,
  name: "Entries",
  rewardAssetType: "FRIDAY_DRAW_ENTRIES_AWARD",
  rewardAmount: "20",
} as const;
const bitcoin = {
  rankIndex: 1,
  name: "Top",
  nameI18n: { zh: "头奖" },
  winners: 2,
  chainType: "BASE_MAINNET",
  rewardAssetType: "TOKEN",
  rewardTokenAddress: "0xBTC",
  rewardAmount: "100000",
} as const;
const editOf = (tier: Omit<ExclusivePrizeTier, "id">) =>
  prizeTierToEdit({
    ...tier,
    id: "1",
    tokenPresentation: tier.chainType ? { symbol: "cbBTC", decimals: 8 } : null,
  });

test.each([
  [bitcoin, "0.001"],
  [entries, "20"],
])("an untouched tier is sent as it came", (tier, shown) => {
  expect(editOf(tier).rewardInputValue).toBe(shown);
  expect(formPrizeTierToDto(editOf(tier))).toStrictEqual(tier);
});

test("a token without its decimals is left to be looked up, or an edit would pay a hundredth", () => {
  const tier = { ...bitcoin, id: "1", tokenPresentation: { symbol: "cbBTC" } };
  expect(prizeTierToEdit(tier).tokenSymbol).toBe("");
});

test("a new tier takes the next rank and shows the amount that it copied", () => {
  expect(makeNextPrizeTier([editOf(bitcoin), editOf(entries)])).toMatchObject({
    rankIndex: 6,
    name: "Prize 6",
    winners: "1",
    rewardTokenAddress: "0xBTC",
    rewardInputValue: "0.001",
  });
  expect(makeNextPrizeTier([editOf(entries)])).toMatchObject({
    rewardAssetType: "TOKEN",
    rewardAmount: "20",
    rewardInputValue: "0.00002",
  });
});

test("a token's base units never become entries", () => {
  const tier = changeRewardType(editOf(bitcoin), "FRIDAY_DRAW_ENTRIES_AWARD");
  expect(tier).toMatchObject({ rewardAmount: "", rewardInputValue: "", winners: "" });
});

test("a record with an update laid over it is edited as the update was", () => {
  const lists = { prizeTiers: [], entrySourceDefinitions: [] };
  const before = { ...lists, nameI18n: { zh: "抽奖" }, status: "READY" } as never;
  const payload = formToUpdatePayload({ ...makeDefaultForm(), prizeTiers: [editOf(bitcoin)] });
  const after = withPayload(before, payload);
  expect(after.status).toBe("READY");
  expect(payloadOf(after)).toEqual(payload);
});

test("unreadable figures fall to their defaults, and empty names are left out", () => {
  const form = makeDefaultForm();
  expect(formToUpdatePayload(form).ambassadorShareRatioNumerator).toBe(0);
  const payload = formToUpdatePayload({
    ...form,
    ambassadorShareRatioNumerator: "abc",
    ambassadorShareRatioDenominator: "",
    prizeTiers: [{ ...editOf(bitcoin), winners: "0" }],
  });
  expect(payload).toMatchObject({
    ambassadorShareRatioNumerator: 1,
    ambassadorShareRatioDenominator: 10,
    prizeTiers: [{ winners: 1 }],
  });
  expect(payload).not.toHaveProperty("nameI18n");
});

test.each([
  ["25", 2500],
  ["10.5", 1050],
  ["-5", 0],
  ["", 0],
  [".", 0],
])("a minimum spend of %j is %i cents", (minimumSpendUsd, minimumSpendCents) => {
  const source = { ...makeDefaultEntrySource("VEVOZAVO_FIRST_SPEND"), minimumSpendUsd };
  expect(formEntrySourceToDto(source).metadata).toEqual({ minimumSpendCents });
});

test.each([
  ["ACTIVE", -1000, true],
  ["ACTIVE", 60_000, false],
  ["LOCKED", 60_000, true],
  ["DRAWN", -1000, false],
] as const)("%s, ending in %i ms: can be drawn = %s", (status, endsIn, expected) => {
  expect(canDraw(status, new Date(Date.now() + endsIn).toISOString())).toBe(expected);
});
