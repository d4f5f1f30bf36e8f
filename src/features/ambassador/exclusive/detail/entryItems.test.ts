import { entryItemsOf } from "./entryItems";

const done = "2026-01-01T00:00:00Z";

test.each([
  [null, "open locked"],
  [{ activatedCardEntryAt: done }, "done open"],
  [{ firstSpendEntryAt: done }, "open done"],
  [{ activatedCardEntryAt: done, firstSpendEntryAt: done }, "done done"],
])("with the state %j, activation and spend are: %s", (earned, expected) => {
  const spendFirst = [
    { sourceType: "VEVOZAVO_FIRST_SPEND", rewardEntries: 2 },
    { sourceType: "VEVOZAVO_CARD_ACTIVATE", rewardEntries: 1 },
  ] as const;
  for (const entrySourceDefinitions of [[...spendFirst], []]) {
    const items = entryItemsOf(
      { entrySourceDefinitions },
      earned && { campaignId: "1", ...earned },
    );
    const words = items.map((item) => (item.completed ? "done" : item.locked ? "locked" : "open"));
    expect(words.join(" ")).toBe(expected);
  }
});
