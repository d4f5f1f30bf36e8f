import {
  calculateMaxCount,
  getAllErrorMessages,
  getFirstErrorMessage,
  validateLuckyDrawCreation,
  type LuckyDrawCreationInput,
} from "./validation";

const validate = (changes: Partial<LuckyDrawCreationInput>) =>
  validateLuckyDrawCreation({
    usdValue: "10",
    count: 5,
    userBalanceUsd: "2000",
    drawType: "SCHEDULED",
    limitEntries: true,
    ...changes,
  });

test.each<[Partial<LuckyDrawCreationInput>, string[]]>([
  [{ usdValue: "5" }, []],
  [{ usdValue: "2000.00" }, []],
  [{ usdValue: "0" }, ["AMOUNT_INVALID"]],
  [{ usdValue: "4.99", count: 0, userBalanceUsd: "0" }, ["AMOUNT_TOO_LOW"]],
  [{ usdValue: "2000.01" }, ["AMOUNT_TOO_HIGH"]],
  [{ count: 0 }, ["COUNT_INVALID"]],
  [{ count: 2.5 }, ["COUNT_INVALID"]],
  [{ maxParticipants: 4 }, ["LIMIT_LESS_THAN_DRAWS"]],
  [{ maxParticipants: 5 }, []],
  [{ maxParticipants: 0 }, []],
  [{ maxParticipants: 4, limitEntries: false }, []],
  [{ maxParticipants: 4, drawType: "INSTANT" }, []],
])("%j breaks %j", (changes, codes) => {
  const { isValid, errors } = validate(changes);
  expect([isValid, errors.map(({ code }) => code)]).toEqual([codes.length === 0, codes]);
});

test("messages name the limits, the count's first", () => {
  const result = validate({ usdValue: "5.99", count: 6, userBalanceUsd: "5.985" });
  expect(getAllErrorMessages(result)).toEqual([
    "Maximum 5 lucky draws allowed for $5.99",
    "Insufficient balance. You have $5.985 available",
  ]);
  expect(getFirstErrorMessage(result)).toMatch(/^Maximum/);
  expect(getFirstErrorMessage(validate({}))).toBeNull();
  expect([0, "12.99", -3].map(calculateMaxCount)).toEqual([0, 12, 0]);
});
