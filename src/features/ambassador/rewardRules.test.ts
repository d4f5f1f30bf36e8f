import {
  getCreatorBonusState,
  getMinimumSpendCents,
  getRewardTypeLabel,
  getUplineMetadata,
  getUplineRevenueSharePercent,
  pickUplineRevenueShareRule,
} from "./rewardRules";

test.each([
  [undefined, undefined, "10%"],
  [1250, 10_000, "12.5%"],
  [700, 10_000, "7%"],
  [335, 10_000, "3.4%"],
  [1000, 0, "0%"],
  [null, 10_000, "0%"],
])("%p over %p is %s", (bps, denominator, percent) => {
  expect(getUplineRevenueSharePercent(bps, denominator)).toBe(percent);
});

test("the revenue share is the exclusive draw's rule, or else the first", () => {
  const [friday, exclusive] = ["FRIDAY_DRAW_WIN_SHARE", "EXCLUSIVE_DAVERIZUZ_WIN_SHARE"].map(
    (sourceRewardType) => ({ sourceRewardType, uplineRewardBps: 1, uplineRewardBpsDenominator: 2 }),
  );
  expect(pickUplineRevenueShareRule([friday!, exclusive!])).toBe(exclusive);
  expect(pickUplineRevenueShareRule([friday!])).toBe(friday);
  expect(pickUplineRevenueShareRule([])).toBeNull();
});

test.each([null, ""])("the bonus takes defaults for fields of %j but keeps a zero", (none) => {
  const fields = { totalEarnedUsdCents: none, rewardUsdCents: none };
  expect(getCreatorBonusState({ qualificationWindowDays: 0, ...fields })).toEqual({
    qualifiedCount: 0,
    totalEarnedUsdCents: "0",
    rewardUsdCents: "1000",
    requiredActivations: 5,
    windowDays: 0,
  });
});

test.each([
  [null, 0],
  [{ metadata: { minimumSpendCents: "500" } }, 0],
  [{ metadata: { minimumSpendCents: 500 } }, 500],
])("the minimum spend of %j is %i", (definition, cents) => {
  expect(getMinimumSpendCents(definition)).toBe(cents);
});

test("only an upline record has a source", () => {
  const metadata = { sourceRewardType: "FRIDAY_DRAW_WIN_SHARE" };
  const record = { id: "1", earnedUsdCents: "1", earnedAt: "", metadata };
  expect(getUplineMetadata({ ...record, rewardType: "UPLINE" })).toBe(metadata);
  expect(getUplineMetadata({ ...record, rewardType: "REFERRED_FEE_COLLECTION" })).toBeNull();
});

test.each([
  ["EXCLUSIVE_DAVERIZUZ_WIN_SHARE", "Daverizuz bonus"],
  ["MILESTONE_DOWNLINE_REFERRED_VEVOZAVO_CARD_ACTIVATION_5", "Referred creator bonus"],
  ["SOMETHING_NEW", "SOMETHING_NEW"],
])("%s is labelled %s", (type, label) => expect(getRewardTypeLabel(type)).toBe(label));
