import { useCallback, useEffect, useMemo, useRef, useState } from "react";
import { debounceAsync } from "../async";
import { TASK_EVENTS } from "../events";
import { logger } from "../logger";
import { useInvalidatePointsQueries } from "../points";
import { useActiveCampaigns, useActivities, useInvalidateCampaignQueries } from "./campaignQueries";
import type { PointsCampaign } from "./campaigns";
import type { RunnableTask } from "./taskActions";
import { listTasks, type TaskStatus, type TaskStatusEntry } from "./taskConfig";
import { taskManager } from "./taskManager";
import { taskStatusManager, type CampaignStatus } from "./taskStatus";

const log = logger.child({ hook: "useTaskSystem-v2" });
const noCampaigns: PointsCampaign[] = [];
/** The backend processes a completion asynchronously, so the refetch waits. */
const refreshDelay = 5000;
const pendingTime = 6000;

const entryOf = ({ campaignId, userId, completed }: CampaignStatus): TaskStatusEntry => ({
  campaignId,
  userId,
  completed,
  completedCount: 0,
  progress: 0,
});

/** The user's tasks and their progress, kept up to date while the screen is mounted. */
export function useTaskSystem() {
  const activeCampaigns = useActiveCampaigns();
  const activities = useActivities();
  const campaigns = activeCampaigns.data ?? noCampaigns;
  const taskPageConfig = activities.data;
  const [statuses, setStatuses] = useState<ReadonlyMap<string, TaskStatusEntry>>(new Map());
  const [failure, setFailure] = useState<unknown>();

  useEffect(() => {
    taskManager.initialize().catch((error: unknown) => {
      log.error("Failed to initialize task manager", { error });
      setFailure(error);
    });
  }, []);

  const fetchStatuses = useCallback(
    async (force = false) => {
      if (campaigns.length === 0) return;
      const ids = campaigns.map(({ id }) => id);
      const answer = await taskStatusManager.batchGetCampaignStatuses(ids, force);
      for (const [id, error] of answer.errors) {
        log.error(`Failed to fetch status for campaign ${id}`, { error });
      }
      setFailure([...answer.errors.values()][0]);
      log.info("fetchStatuses setUserCampaignStatuses");
      setStatuses((old) => {
        const next = new Map<string, TaskStatusEntry>();
        for (const id of ids) {
          const status = answer.statuses.get(id);
          // A failed refetch keeps the old status, so that a finished task is not offered again.
          const entry = status ? entryOf(status) : old.get(id);
          if (entry) next.set(id, entry);
        }
        return next;
      });
    },
    [campaigns],
  );
  const fetchSoon = useMemo(() => debounceAsync(() => fetchStatuses(), 300), [fetchStatuses]);
  /** A debounced call rejects when it is superseded or cancelled, which is not an error. */
  const refresh = useCallback(() => fetchSoon().catch(() => {}), [fetchSoon]);

  useEffect(() => {
    if (campaigns.length > 0) void refresh();
    return fetchSoon.cancel;
  }, [campaigns, refresh, fetchSoon]);

  // A ref keeps a pending timer alive across renders and still calls the latest closure.
  const refreshAfterCompletion = useRef(() => {});
  useEffect(() => {
    refreshAfterCompletion.current = () => {
      void fetchStatuses(true);
      void activities.refetch();
    };
  });
  useEffect(() => {
    const { eventEmitter } = taskManager;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const refreshLater = () => {
      clearTimeout(timer);
      timer = setTimeout(() => refreshAfterCompletion.current(), refreshDelay);
    };
    eventEmitter.on(TASK_EVENTS.TaskCompleted, refreshLater);
    eventEmitter.on(TASK_EVENTS.TaskProgressUpdated, refreshLater);
    return () => {
      clearTimeout(timer);
      eventEmitter.off(TASK_EVENTS.TaskCompleted, refreshLater);
      eventEmitter.off(TASK_EVENTS.TaskProgressUpdated, refreshLater);
    };
  }, []);

  const tasks = useMemo(() => listTasks(taskPageConfig, statuses), [taskPageConfig, statuses]);
  const campaignsWithStatus = useMemo(
    () => campaigns.map((campaign) => ({ ...campaign, status: statuses.get(campaign.id) })),
    [campaigns, statuses],
  );

  return {
    campaigns,
    taskPageConfig,
    ...tasks,
    campaignsWithStatus,
    loading: activeCampaigns.isPending || activities.isPending,
    error: failure ?? activeCampaigns.error ?? activities.error,

    refreshTasks() {
      taskStatusManager.reset();
      return refresh();
    },

    async completeTask(taskId: string): Promise<boolean> {
      const completed = await taskManager.completeTask(taskId);
      if (completed) {
        taskStatusManager.updateStatusAfterCompletion(taskId);
        await fetchStatuses(true);
      }
      return completed;
    },

    async getTaskStatus(campaignId: string): Promise<TaskStatus | undefined> {
      const entry = statuses.get(campaignId);
      if (entry) {
        const { completed, progress } = entry;
        return { completed, progress, canComplete: !completed };
      }
      const status = await taskStatusManager.getCampaignStatus(campaignId);
      if (!status) return undefined;
      return { completed: status.completed, progress: 0, canComplete: status.canComplete };
    },

    async getCampaignStatus(campaignId: string): Promise<TaskStatusEntry | undefined> {
      const entry = statuses.get(campaignId);
      if (entry) return entry;
      const status = await taskStatusManager.getCampaignStatus(campaignId);
      return status ? entryOf(status) : undefined;
    },

    refetchTaskPageConfig: activities.refetch,
  };
}

/** Runs task actions, and refetches points and tasks once the backend has had time to process them. */
export function useTaskActions() {
  /** A task that is started twice is listed twice. */
  const [running, setRunning] = useState<string[]>([]);
  const pendingTasks = useMemo(() => new Set(running), [running]);
  const { invalidateBalance } = useInvalidatePointsQueries();
  const { invalidateActivities } = useInvalidateCampaignQueries();

  const executeAction = useCallback(
    async (taskId: string, task: RunnableTask): Promise<boolean> => {
      setRunning((ids) => [...ids, taskId]);
      try {
        return await taskManager.executeTaskAction(taskId, task);
      } finally {
        setTimeout(() => {
          setRunning((ids) => ids.filter((_, index) => index !== ids.indexOf(taskId)));
          void invalidateBalance();
          void invalidateActivities();
        }, pendingTime);
      }
    },
    [invalidateBalance, invalidateActivities],
  );
  return { executeAction, pendingTasks };
}
