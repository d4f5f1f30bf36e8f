import { openRoute } from "@/device/navigation";
import { notificationPermission } from "@/device/notifications";
import { logger } from "../logger";
import type { RunnableTask } from "./taskActions";

export interface SpecialTaskContext {
  /** True when the backend has confirmed the completion. */
  completeCampaign: (campaignId: string) => Promise<boolean>;
}

export interface SpecialTaskResult {
  /** True when the handler dealt with the task, so that its default action must not run. */
  handled: boolean;
  completed: boolean;
  message?: string;
}

export interface SpecialTaskHandler {
  campaignId: string;
  handle(task: RunnableTask, context: SpecialTaskContext): Promise<SpecialTaskResult>;
}

const log = logger.child({ service: "SpecialTaskHandlers" });

/** Handlers for campaigns that need more than their default action. */
export class SpecialTaskRegistry {
  private readonly handlers = new Map<string, SpecialTaskHandler>();

  registerHandler(handler: SpecialTaskHandler) {
    const { campaignId } = handler;
    this.handlers.set(campaignId, handler);
    log.info("Registered special task handler", { campaignId });
  }

  unregisterHandler(campaignId: string) {
    this.handlers.delete(campaignId);
    log.info("Unregistered special task handler", { campaignId });
  }

  hasHandler = (campaignId: string) => this.handlers.has(campaignId);
  getHandler = (campaignId: string) => this.handlers.get(campaignId);

  async tryHandle(task: RunnableTask, context: SpecialTaskContext): Promise<SpecialTaskResult> {
    const { campaignId = "" } = task;
    const handler = this.getHandler(campaignId);
    if (!handler) return { handled: false, completed: false };
    log.info("Executing special task handler", { campaignId, taskId: task.id });
    try {
      const result = await handler.handle(task, context);
      log.info("Special task handler result", { campaignId, result });
      return result;
    } catch (error) {
      log.error("Special task handler failed", { campaignId, error });
      return { handled: true, completed: false, message: "Handler execution failed" };
    }
  }
}

export const specialTaskRegistry = new SpecialTaskRegistry();

/** Completes the task if notifications are allowed, and otherwise opens the notification settings. */
const allowNotifications: SpecialTaskHandler = {
  campaignId: "allow-push-notification-campaign",
  async handle({ id, campaignId }, { completeCampaign }) {
    try {
      if ((await notificationPermission()) === "granted") {
        log.info("Notification permission already granted, completing task");
        const completed = await completeCampaign(campaignId || id);
        const message = completed ? "Task completed" : "Failed to complete task";
        return { handled: true, completed, message };
      }
      log.info("Notification permission not granted, navigating to settings");
      openRoute("/settings/notification");
      return { handled: true, completed: false, message: "Navigated to notification settings" };
    } catch (error) {
      log.error("Push notification handler failed", { error });
      return {
        handled: true,
        completed: false,
        message: "Failed to check notification permission",
      };
    }
  },
};
specialTaskRegistry.registerHandler(allowNotifications);
