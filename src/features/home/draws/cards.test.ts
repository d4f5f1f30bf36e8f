import type { FridayDrawPrizeTier } from "@/features/fridaydraw/model";
import { describeCard, type CardFacts } from "./cardState";
import { getCarouselHeight } from "./carouselHeight";
import { describePrizeFigure } from "./prizeFigure";

const running: CardFacts = {
  displayStatus: "active",
  drawStatus: "hidden",
  hasJoined: false,
  isEnded: false,
  isDrawing: false,
  isNotWinnerDrawn: false,
};
const over = { displayStatus: "expired" } as const;
const joined = { hasJoined: true };

// The columns: series card expanded and compact, grand card expanded and compact.
test.each<[string, Partial<CardFacts>, string]>([
  ["open", {}, "join join join join"],
  ["joined", joined, "getMoreEntries earnNow getMoreEntries earnNow"],
  ["drawing without the user", { isDrawing: true, drawStatus: "drawing" }, "- - - -"],
  ["drawn without the user", { isEnded: true }, "notParticipated - - -"],
  [
    "to reveal",
    { ...joined, isEnded: true, drawStatus: "ready" },
    "drawNow drawNow drawNow drawNow",
  ],
  ["revealed", { ...joined, drawStatus: "claimed" }, "prizeClaimed claimed prizeClaimed claimed"],
  [
    "revealed without a prize",
    { ...joined, drawStatus: "claimed", isNotWinnerDrawn: true },
    "noPrize noPrize noPrize noPrize",
  ],
  ["drawn with an unknown result", { ...joined, isEnded: true }, "- - - -"],
  [
    "too late",
    { ...over, ...joined, drawStatus: "expired" },
    "claimExpired expired claimExpired expired",
  ],
  ["upcoming", { displayStatus: "coming_soon" }, "comingSoon - comingSoon comingSoon"],
  ["over", { ...over, ...joined }, "- - - -"],
  ["over without the user", { ...over, drawStatus: "expired" }, "notParticipated - - -"],
])("the buttons of a draw that is %s", (_, facts, expected) => {
  const actions = (["series", "grand"] as const).flatMap((kind) =>
    [true, false].map(
      (expanded) => describeCard(kind, expanded, { ...running, ...facts }).action ?? "-",
    ),
  );
  expect(actions.join(" ")).toBe(expected);
});

test.each<[Partial<CardFacts>, boolean, boolean]>([
  [{}, true, true],
  [{ displayStatus: "coming_soon" }, false, false],
  [over, true, false],
  [{ ...over, drawStatus: "claimed" }, true, true],
])("with %j the series card opens: %s, the grand card: %s", (facts, series, grand) => {
  expect(describeCard("series", false, { ...running, ...facts }).isPressable).toBe(series);
  expect(describeCard("grand", false, { ...running, ...facts }).isPressable).toBe(grand);
});

const tier = (rewardValue: string, symbol: string, decimals: number): FridayDrawPrizeTier => ({
  ...{ id: symbol, rankIndex: 1, name: symbol, nameI18n: null, winners: 1, tokenAddress: null },
  rewardAssetType: "TOKEN",
  rewardValue,
  tokenPresentation: { symbol, decimals },
});
const usdc = tier("1000000000", "USDC", 6);
const btc = tier("1000000", "BTC", 8);

test.each([
  [[usdc, btc], "60000", { amount: "$1,600", symbol: null, tooltip: "$1,000 / 0.01 BTC" }],
  [[btc], "60000", { amount: "$600", symbol: "BTC", tooltip: "0.01 BTC" }],
  [[usdc, btc], null, { amount: "$1,000 / 0.01 BTC", symbol: null, tooltip: null }],
  [[usdc], null, { amount: "$1,000", symbol: null, tooltip: null }],
  [[], null, { amount: "--", symbol: null, tooltip: null }],
])("the prize figure of pool %#", (tiers, BTC, expected) => {
  expect(describePrizeFigure(tiers, { BTC })).toEqual(expected);
});

test.each([
  [375, 1, 156, 286],
  [375, 0.8, 156, 286],
  [430, 1.3, 174, 336],
])(
  "a window of %i at font scale %d has carousels of %i and %i",
  (width, scale, compact, expanded) => {
    expect(getCarouselHeight(width - 32, scale, false)).toBe(compact);
    expect(getCarouselHeight(width - 32, scale, true)).toBe(expanded);
  },
);
