/*
 * Checks how activities become tasks and how a page's tasks are counted. The activity and done
 * helpers build the smallest valid input, and campaign ids are derived from activity ids, so "b"
 * belongs to "b-campaign". Both functions under test are pure, so no setup or mocks are needed.
 */
import type { ActivityItem, TaskPageConfig } from "./campaigns";
import { convertToTaskConfig, listTasks, type TaskStatusEntry } from "./taskConfig";

const activity = (id: string, more: Partial<ActivityItem> = {}): ActivityItem => ({
  id,
  campaignId: `${id}-campaign`,
  title: id,
  description: "",
  ...more,
});

/**
 * Builds one map entry, keyed by campaign id because that is how listTasks looks up a status.
 */
const done = (campaignId: string): [string, TaskStatusEntry] => [
  campaignId,
  { campaignId, userId: "ann", completed: true, completedCount: 0, progress: 0 },
];

test("an activity with few fields still becomes a task", () => {
  // The empty section falls back to "list" like a missing one. toEqual ignores properties that are
  // undefined, so order, parentId and the like need no mention.
  expect(convertToTaskConfig(activity("a", { section: "" }))).toEqual({
    ...activity("a"),
    media: {},
    reward: { points: 0 },
    metadata: { section: "list", platform: "BOTH", priority: "medium" },
  });
});

test("an activity's own fields take precedence over its metadata", () => {
  const campaign = { id: "c" };
  const metadata = { section: "low", platform: "WEB", priority: "high", campaign };
  const task = convertToTaskConfig(activity("a", { section: "carousel", metadata }));
  // Only the section differs from the metadata, since the activity sets no platform or campaign of
  // its own.
  expect(task.metadata).toEqual({ ...metadata, section: "carousel" });
});

test("totals count completed tasks and leave out groups", () => {
  const page: TaskPageConfig = {
    carousel: [
      { type: "group", data: { id: "vaults", list: [activity("vault")] } },
      activity("a", { reward: { points: 100 } }),
    ],
    list: [activity("b", { reward: { points: 200 } }), activity("c", { reward: { points: 300 } })],
  };
  const { carouselTasks, listTasks: list, stats } = listTasks(page, new Map([done("b-campaign")]));
  expect([carouselTasks, list].map((tasks) => tasks.map(({ id }) => id))).toEqual([
    ["a"],
    ["b", "c"],
  ]);
  expect(list.map(({ status }) => status)).toEqual([
    { completed: true, progress: 0, canComplete: false },
    { completed: false, progress: 0, canComplete: true },
  ]);
  // The points of all three tasks are 100 + 200 + 300 = 600. Task "b" is completed, which leaves
  // 100 + 300 = 400.
  expect(stats).toEqual({
    totalTasks: 3,
    completedTasks: 1,
    totalPoints: 600,
    availablePoints: 400,
  });
});

test("the task's own completion takes precedence over the campaign's status", () => {
  // An explicit false must win over the campaign's true, so the lookup may not treat false as
  // missing.
  const completion = { isCompleted: false, progress: 66 };
  const page = { carousel: [], list: [activity("a", { metadata: { completion } })] };
  expect(listTasks(page, new Map([done("a-campaign")])).listTasks[0]!.status).toEqual({
    completed: false,
    progress: 66,
    canComplete: true,
  });
});
