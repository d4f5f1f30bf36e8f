import type { TaskPageConfig } from "@/core/tasks/campaigns";
import { fallbackConfig, selectRushGameConfig } from "./config";
import { barFill, computeProgress } from "./progress";

const ids = fallbackConfig.stageCampaignIds;

test.each([
  { count: 0, opened: 0, current: 0, unlocked: [], percents: [0, 0, 0, 0] },
  { count: 2, opened: 0, current: 0, unlocked: [], percents: [66, 0, 0, 0] },
  { count: 5, opened: 1, current: 1, unlocked: [0], percents: [100, 50, 0, 0] },
  { count: 7, opened: 0, current: 0, unlocked: [0, 1], percents: [100, 0, 0, 0] },
  { count: 40, opened: 4, current: 3, unlocked: [0, 1, 2, 3], percents: [100, 100, 100, 100] },
])("$count referrals with $opened vaults opened", ({ count, opened, ...expected }) => {
  const progress = computeProgress(fallbackConfig, count, (id) => ids.indexOf(id) < opened);
  expect({
    current: progress.currentStageIndex,
    unlocked: progress.unlockedStages,
    percents: progress.stageStatuses.map((stage) => stage.progress),
  }).toEqual(expected);
  expect(progress.stageStatuses[0]!.completedCount).toBe(Math.min(count, 3));
});

test("the ladder is sorted by order, and a stage without a milestone never fills", () => {
  const stage = { title: "", description: "" };
  const list = [
    {
      ...stage,
      id: "b",
      campaignId: "b",
      order: 2,
      reward: { points: 1550 },
      metadata: { milestone: 5 },
    },
    { ...stage, id: "a", campaignId: "a", order: 1 },
    // The backend may send these for stages that it can't compose.
    null as never,
    { ...stage, id: "c", campaignId: null as never },
  ];
  const page: TaskPageConfig = {
    carousel: [
      { type: "group", data: { id: "another-group" } },
      { type: "group", data: { id: "rush-referral-group", parentTask: { campaignId: "" }, list } },
    ],
    list: [],
  };
  const config = selectRushGameConfig(page)!;
  expect(config).toMatchObject({
    parentTask: { campaignId: "invite-rush-referral-qualified-campaign" },
    milestones: [0, 5],
    stageCampaignIds: ["a", "b"],
    stages: [{ reward: { points: 0 } }, { reward: { points: 1550, usd: 15.5 } }],
  });
  expect(computeProgress(config, 9, () => false).stageStatuses[0]).toMatchObject({
    isUnlocked: true,
    progress: 0,
  });
  expect(selectRushGameConfig({ carousel: [], list: [] })).toBeNull();
});

test.each([
  [0, 0, 50, 0],
  [1, 0, 100, 100],
  [4, 0, 40, 40],
  [4, 2, 50, 75],
])(
  "a bar of %i stages, at stage %i with %i percent, is filled to %i",
  (stages, index, at, fill) => {
    expect(barFill(stages, index, at)).toBe(fill);
  },
);
