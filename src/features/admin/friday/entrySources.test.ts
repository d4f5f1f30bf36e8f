import type { FridayDrawEntrySource, FridayDrawEntrySourceType } from "@/features/fridaydraw/model";
import {
  ALL_ENTRY_SOURCE_TYPES,
  editToSourceDto,
  entrySourceToEdit,
  makeDefaultEditSource,
  sourceProblem,
  type EntrySourceEdit,
} from "./entrySources";

const noInviteFigures = {
  maxRewardableCount: "",
  extraEntiresWhenReachMax: "",
  potentialEntiresForInvitee: "",
};

test.each<[FridayDrawEntrySourceType, Partial<EntrySourceEdit>, object]>([
  ["JOIN", { rewardEntries: "", tweetUrl: "not its field" }, { rewardEntries: 0 }],
  [
    "DAILY_CHECKIN",
    { rewardEntriesByDay: "1, 2,,x,3" },
    { metadata: { rewardEntriesByDay: [1, 2, 3] } },
  ],
  ["INVITE", noInviteFigures, { rewardEntries: 10 }],
  [
    "INVITE",
    { ...noInviteFigures, maxRewardableCount: "x" },
    { rewardEntries: 10, metadata: { maxRewardableCount: null } },
  ],
  ["RETWEET", { template: "" }, { rewardEntries: 100, metadata: {} }],
  ["PRIZE", { rewardEntries: "5" }, {}],
  ["GRAND_SERIES", { campaignIds: " a , , b " }, { metadata: { campaignIds: ["a", "b"] } }],
  [
    "DAILY_CHECKIN",
    { rewardEntriesByDay: "5，10、15" },
    { metadata: { rewardEntriesByDay: [5, 10, 15] } },
  ],
  ["SWAP", { minSwapValue: "2.50x" }, { rewardEntries: 100, metadata: { minSwapValue: 2.5 } }],
  [
    "GROWTH",
    { minAvgAccountValueOfLast3Days: "abc" },
    { rewardEntries: 100, metadata: { minAvgAccountValueOfLast3Days: 0 } },
  ],
  [
    "ONRAMPER",
    { acceptedOnramperTokens: "" },
    { rewardEntries: 100, metadata: { acceptedOnramperTokens: [] } },
  ],
])("%s with %j", (sourceType, texts, sent) => {
  const source = { ...makeDefaultEditSource(sourceType), ...texts };
  expect(editToSourceDto(source)).toStrictEqual({ sourceType, ...sent });
  expect(sourceProblem([source])).toBeUndefined();
});

test.each(ALL_ENTRY_SOURCE_TYPES)("a saved %s is sent back unchanged", (type) => {
  const saved = editToSourceDto(makeDefaultEditSource(type));
  expect(editToSourceDto(entrySourceToEdit({ id: "1", ...saved }))).toStrictEqual(saved);
});

test("a type that the backend has added since keeps its reward and its terms", () => {
  const added = { sourceType: "QUIZ", rewardEntries: 50, metadata: { minScore: 7 } };
  const record = { id: "1", ...added } as unknown as FridayDrawEntrySource;
  expect(editToSourceDto(entrySourceToEdit(record))).toStrictEqual(added);
});

test("the older forms of a definition are read, and written in the new one", () => {
  const rewrite = (source: FridayDrawEntrySource) =>
    editToSourceDto(entrySourceToEdit(source)).metadata;
  expect(rewrite({ id: "1", sourceType: "RETWEET", metadata: { template: "Hi" } })).toEqual({
    quoteText: "Hi",
  });
  expect(rewrite({ id: "2", sourceType: "DAILY_CHECKIN", rewardEntriesByDay: [1, 2] })).toEqual({
    rewardEntriesByDay: [1, 2],
  });
});

test("curly quotes in the accepted tokens stop the save", () => {
  const source = {
    ...makeDefaultEditSource("ONRAMPER"),
    acceptedOnramperTokens: "[{“minAmount”:5}]",
  };
  expect(sourceProblem([source])).toContain("not valid JSON");
});
