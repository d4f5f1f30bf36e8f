import type { ActivityGroup, ActivityItem, TaskAction, TaskPageConfig } from "./campaigns";

export interface TaskStatus {
  completed: boolean;
  /** In percent. */
  progress: number;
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

/** What a screen knows of one campaign for the user. */
export interface TaskStatusEntry {
  campaignId: string;
  userId: string;
  completed: boolean;
  completedCount: number;
  lastCompletedAt?: string;
  progress: number;
}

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

/** The backend may tell with the task itself what the user has done of it; that goes first. */
function statusOf(
  { campaignId, metadata: { completion } }: TaskConfig,
  statuses: ReadonlyMap<string, TaskStatusEntry>,
): TaskStatus {
  const completed = completion?.isCompleted ?? statuses.get(campaignId)?.completed ?? false;
  return { completed, progress: completion?.progress ?? 0, canComplete: !completed };
}

// A group has a card of its own, drawn by the feature that it belongs to.
const isTask = (entry: ActivityItem | ActivityGroup): entry is ActivityItem =>
  !("type" in entry && entry.type === "group");

/** The tasks of the page with what the user has done of them, and their totals. */
export function listTasks(
  page: TaskPageConfig | undefined,
  statuses: ReadonlyMap<string, TaskStatusEntry>,
) {
  const toTask = (activity: ActivityItem) => {
    const task = convertToTaskConfig(activity);
    return { ...task, status: statusOf(task, statuses) };
  };
  const carouselTasks = (page?.carousel ?? []).filter(isTask).map(toTask);
  const listTasks = (page?.list ?? []).map(toTask);

  const tasks = [...carouselTasks, ...listTasks];
  const open = tasks.filter(({ status }) => !status.completed);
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
