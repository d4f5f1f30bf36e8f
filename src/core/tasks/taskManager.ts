import { fetchClient } from "../api/client";
import { createEmitter, TASK_EVENTS } from "../events";
import { tokenManager } from "../session/tokenManager";
import { onUserGone } from "../session/userState";
import type { CampaignType } from "./campaigns";
import { specialTaskRegistry } from "./specialTasks";
import { taskActionHandler, type RunnableTask } from "./taskActions";
import { taskLogger } from "./taskLogger";

type Metadata = Record<string, unknown>;

export interface TaskCompletedEvent {
  /** The campaign's id. */
  taskId: string;
  task: { id: string; campaignId: string };
  /** The points awarded. */
  reward: number;
  metadata: Metadata & { completedAt: string };
}

interface TaskActionEvent {
  taskId: string;
  campaignId: string | undefined;
  needComplete: boolean;
}

type EventName = (typeof TASK_EVENTS)[keyof typeof TASK_EVENTS];
type SimpleEvent = Exclude<EventName, "TASK_COMPLETED" | "TASK_ACTION_TRIGGERED">;
type TaskEvents = Record<SimpleEvent, Metadata | undefined> & {
  TASK_COMPLETED: TaskCompletedEvent;
  TASK_ACTION_TRIGGERED: TaskActionEvent;
};

/**
 * X and Telegram don't report to the backend, so these campaigns are completed when the user opens
 * the link.
 */
const completedOnAction = ["follow-x-campaign", "join-telegram-group-campaign"];

/** Each event completes all campaigns of its type. */
const completedOnEvent: [SimpleEvent, CampaignType][] = [
  [TASK_EVENTS.AppLaunched, "DAILY_CHECKIN"],
  [TASK_EVENTS.ProfileUpdate, "SETUP_HANDLE_OR_AVATAR"],
  [TASK_EVENTS.AvatarUpload, "SETUP_HANDLE_OR_AVATAR"],
  [TASK_EVENTS.ContactsPermissionGranted, "ALLOW_ACCESS_TO_CONTACTS"],
  [TASK_EVENTS.DownloadAppCompleted, "DOWNLOAD_MOBILE_APP"],
  [TASK_EVENTS.SetupProfileCompleted, "SETUP_HANDLE_OR_AVATAR"],
  [TASK_EVENTS.SocialShareCompleted, "REFERRER_SIGNUP"],
  [TASK_EVENTS.DailyCheckinCompleted, "DAILY_CHECKIN"],
];

/** The event to emit when a developer triggers a campaign type by hand. */
const manualEvents: Partial<Record<CampaignType, SimpleEvent>> = {
  DAILY_CHECKIN: TASK_EVENTS.DailyCheckinCompleted,
  SETUP_HANDLE_OR_AVATAR: TASK_EVENTS.SetupProfileCompleted,
  DOWNLOAD_MOBILE_APP: TASK_EVENTS.DownloadAppCompleted,
  REFERRER_SIGNUP: TASK_EVENTS.SocialShareCompleted,
  REFERRED_SIGNUP: TASK_EVENTS.SocialShareCompleted,
  ALLOW_PUSH_NOTIFICATION: TASK_EVENTS.EnableNotificationsCompleted,
  JOIN_TELEGRAM_GROUP: TASK_EVENTS.SocialPlatformConnected,
  FOLLOW_X: TASK_EVENTS.SocialPlatformConnected,
  POST_TWEET: TASK_EVENTS.SocialShareCompleted,
};

/** Completes points campaigns: by id, on an event, or when their action starts. */
export class TaskManager {
  private readonly bus = createEmitter<TaskEvents>();
  private listening = false;
  /** Counts sign-outs, so that running work can tell that its session has ended. */
  private resets = 0;

  /**
   * The task manager's emitter. Emitting an event, such as a first sign-in, initializes the manager
   * if needed.
   */
  readonly eventEmitter = {
    ...this.bus,
    emit: <Name extends EventName>(...event: Parameters<typeof this.bus.emit<Name>>) => {
      void this.initialize();
      this.bus.emit(...event);
    },
  };

  get isInitialized() {
    return this.listening;
  }

  async initialize() {
    this.listen();
  }

  /**
   * The event that triggered this is delivered right after it returns, so it can't be asynchronous. Not even
   * an async function without an `await` would do: as compiled for phones, one waits in a loop with closures.
   */
  private listen() {
    if (this.listening) return;
    const log = taskLogger.createChild({ operation: "initialize" });
    log.logInfo("Task system initialization started");
    try {
      for (const [event, type] of completedOnEvent) {
        this.bus.on(event, () => void this.handleTaskCompletionByType(type));
      }
      this.bus.on(TASK_EVENTS.TaskActionTriggered, ({ campaignId, needComplete }) => {
        console.debug("Task action triggered", { campaignId, needComplete });
        if (!campaignId || !needComplete) return;
        void this.completeCampaignById(campaignId);
        console.debug("Campaign completed on event triggered");
      });
      this.listening = true;
      log.logInfo("Task system initialization completed");
    } catch (error) {
      log.logError("Task system initialization failed", { error });
      throw error;
    }
  }

  /** Resets the manager at a sign-out. Screens that mount afterwards subscribe again. */
  reset() {
    this.listening = false;
    this.resets++;
    this.bus.all.clear();
    taskLogger.createChild({ operation: "reset" }).logInfo("TaskManager reset");
  }

  getCurrentUserId = () => tokenManager.getCredentials()?.userId;

  /** True when the backend has confirmed the completion. Never fails. */
  async completeCampaignById(campaignId: string, metadata: Metadata = {}): Promise<boolean> {
    const log = taskLogger.createChild({ operation: "completeCampaign", campaignId });
    const { resets } = this;
    const start = Date.now();
    log.logInfo("Starting campaign completion", { metadata });
    if (!this.getCurrentUserId()) {
      log.logError("User not logged in");
      return false;
    }
    try {
      const { data: reply } = await fetchClient.POST("/v1/points/campaigns/{campaignId}/complete", {
        params: { path: { campaignId } },
        body: {
          metadata: {
            ...metadata,
            source: "mobile_app",
            timestamp: new Date().toISOString(),
            userAgent: "Zorvi React Native",
          },
        },
      });
      const { success, totalPointsAwarded = 0, errorMessage } = reply?.data ?? {};
      if (!success) {
        log.logError("Campaign completion failed", { errorMessage });
        return false;
      }
      if (resets === this.resets) this.announce(campaignId, totalPointsAwarded, metadata);
      log.logInfo("Campaign completion successful", {
        points: totalPointsAwarded,
        duration: Date.now() - start,
      });
      return true;
    } catch (error) {
      log.logError("Exception during campaign completion", { error });
      return false;
    }
  }

  private announce(campaignId: string, reward: number, metadata: Metadata) {
    try {
      this.eventEmitter.emit(TASK_EVENTS.TaskCompleted, {
        taskId: campaignId,
        task: { id: campaignId, campaignId },
        reward,
        metadata: { ...metadata, completedAt: new Date().toISOString() },
      });
    } catch (error) {
      // The points were awarded, so a listener's exception must not turn this into a failure.
      taskLogger.logError("A handler of the completion failed", { campaignId, error });
    }
  }

  /** Completes the campaign named in the options, or else the one with the task's id. */
  completeTask(taskId: string, options: Metadata & { campaignId?: string } = {}) {
    const log = taskLogger.createChild({ operation: "completeTask", taskId });
    log.logInfo("Redirecting task completion to campaign completion");
    return this.completeCampaignById(options.campaignId ?? taskId, { ...options, taskId });
  }

  /** Completes all campaigns of a type, one after another. Never fails. */
  async handleTaskCompletionByType(type: CampaignType) {
    const log = taskLogger.createChild({ operation: "handleTaskCompletionByType", type });
    const { resets } = this;
    log.logInfo("Handling task completion by type");
    try {
      const { data: reply } = await fetchClient.GET("/v1/points/campaigns/type/{campaignType}", {
        params: { path: { campaignType: type } },
      });
      for (const { id } of reply?.data ?? []) {
        // After a sign-out the rest would be completed for whoever has signed in since.
        if (resets !== this.resets) return;
        await this.completeCampaignById(id, {
          source: "auto_complete",
          triggeredBy: "event",
          timestamp: new Date().toISOString(),
        });
      }
    } catch (error) {
      log.logError("Failed to handle task completion by type", { error });
    }
  }

  /** True when the task's action was carried out. Never fails. */
  async executeTaskAction(taskId: string, task: RunnableTask | undefined): Promise<boolean> {
    const log = taskLogger.createChild({ operation: "executeAction", taskId, task });
    const start = Date.now();
    log.logInfo("Starting task action execution");
    if (!task) {
      log.logError("Task not found");
      return false;
    }
    try {
      const special = await specialTaskRegistry.tryHandle(task, {
        completeCampaign: (campaignId) => this.completeCampaignById(campaignId),
      });
      if (special.handled) {
        const { completed, message } = special;
        log.logInfo("Task handled by special handler", { completed, message });
        return completed;
      }

      const { campaignId, action } = task;
      log.logInfo("Task found, executing action", { type: action?.type, payload: action?.payload });
      this.eventEmitter.emit(TASK_EVENTS.TaskActionTriggered, {
        taskId,
        campaignId,
        needComplete: completedOnAction.includes(campaignId ?? ""),
      });
      const done = await taskActionHandler.executeAction(task);
      const duration = Date.now() - start;
      if (done) log.logInfo("Task action execution successful", { duration });
      else log.logError("Task action execution failed", { duration });
      return done;
    } catch (error) {
      log.logError("Exception during task action execution", { error });
      return false;
    }
  }

  /** Emits the event that completes campaigns of this type, as if the user had just done the task. */
  triggerTaskCompletionEvent(type: CampaignType) {
    const log = taskLogger.createChild({ operation: "triggerEvent", type });
    log.logInfo("Manually triggering task completion event");
    const event = manualEvents[type];
    if (event) this.eventEmitter.emit(event);
    else log.logWarning("Unknown campaign type for event triggering", { type });
  }
}

export const taskManager = new TaskManager();
onUserGone(() => taskManager.reset());
