/*
 * Turns the activities of a task page into tasks with defaults filled in, the user's status
 * attached and totals worked out. listTasks drives it: it drops groups from the carousel, converts
 * each remaining activity, and then derives a status from the task's own completion or the
 * campaign statuses passed in. The input is not modified, and the totals come from the same task
 * objects that are returned.
 */
import type { ActivityGroup, ActivityItem, TaskAction, TaskPageConfig } from "./campaigns";

export interface TaskStatus {
  completed: boolean;
  /** In percent. */
  progress: number;
  /**
   * The opposite of completed, as statusOf sets it.
   */
  canComplete: boolean;
}

/** A task as screens and the task manager see it. */
export interface TaskConfig {
  id: string;
  campaignId: string;
  title: string;
  description: string;
  media: { illustration?: string | undefined; icon?: string | undefined };
  reward: { points: number };
  action?: TaskAction | undefined;
  order?: number | undefined;
  parentId?: string | undefined;
  isGroup?: boolean | undefined;
  metadata: {
    section: string;
    platform: string;
    category?: string | undefined;
    priority: string;
    uiTitle?: string | undefined;
    campaign?: Record<string, unknown> | undefined;
    completion?: { isCompleted: boolean; progress: number } | undefined;
  };
  status?: TaskStatus;
}

/** The user's status in one campaign. */
export interface TaskStatusEntry {
  campaignId: string;
  userId: string;
  completed: boolean;
  completedCount: number;
  lastCompletedAt?: string;
  progress: number;
}

/**
 * Empty strings count as missing for section, platform and priority, so the search goes on to the
 * metadata and then to the default. The action key is left out altogether when there is no action.
 * The status stays unset here, as it needs the user's campaign statuses.
 */
export function convertToTaskConfig(activity: ActivityItem): TaskConfig {
  const { id, campaignId, title, description, media, reward, order, parentId, isGroup } = activity;
  const metadata = activity.metadata ?? {};
  return {
    id,
    campaignId,
    title,
    description,
    media: { illustration: media?.illustration, icon: media?.icon },
    reward: { points: reward?.points || 0 },
    ...(activity.action && { action: activity.action }),
    order,
    parentId,
    isGroup,
    metadata: {
      section: activity.section || metadata.section || "list",
      platform: activity.platform || metadata.platform || "BOTH",
      category: metadata.category,
      priority: metadata.priority || "medium",
      uiTitle: metadata.uiTitle,
      campaign: activity.campaign ?? metadata.campaign,
      completion: metadata.completion,
    },
  };
}

/** A completion that comes with the task takes precedence over the campaign's status. */
function statusOf(
  { campaignId, metadata: { completion } }: TaskConfig,
  statuses: ReadonlyMap<string, TaskStatusEntry>,
): TaskStatus {
  // Only null or undefined moves on to the next source, so an isCompleted of false is final. A
  // campaign without an entry counts as not completed.
  const completed = completion?.isCompleted ?? statuses.get(campaignId)?.completed ?? false;
  // The progress comes from the task's own completion alone; a completed campaign without one
  // gives completed true with progress 0.
  return { completed, progress: completion?.progress ?? 0, canComplete: !completed };
}

// Groups are not tasks: the feature that owns a group renders its card.
const isTask = (entry: ActivityItem | ActivityGroup): entry is ActivityItem =>
  !("type" in entry && entry.type === "group");

/** Returns the page's tasks with the user's progress, and their totals. */
export function listTasks(
  page: TaskPageConfig | undefined,
  statuses: ReadonlyMap<string, TaskStatusEntry>,
) {
  const toTask = (activity: ActivityItem) => {
    const task = convertToTaskConfig(activity);
    return { ...task, status: statusOf(task, statuses) };
  };
  // Only the carousel can hold groups, so the list below needs no filter. An undefined page gives
  // two empty lists and totals of zero.
  const carouselTasks = (page?.carousel ?? []).filter(isTask).map(toTask);
  const listTasks = (page?.list ?? []).map(toTask);

  const tasks = [...carouselTasks, ...listTasks];
  const open = tasks.filter(({ status }) => !status.completed);
  // Starts from 0, so an empty list is worth 0 points. convertToTaskConfig has already replaced
  // missing points with 0, which keeps the sum a number.
  const points = (some: TaskConfig[]) => some.reduce((sum, { reward }) => sum + reward.points, 0);
  return {
    carouselTasks,
    listTasks,
    stats: {
      totalTasks: tasks.length,
      completedTasks: tasks.length - open.length,
      totalPoints: points(tasks),
      availablePoints: points(open),
    },
  };
}
