import { useAnalytics } from "@/core/analytics/useAnalytics";
import type { logger } from "@/core/logger";
import type { TaskConfig } from "@/core/tasks/taskConfig";
import { useTaskActions } from "@/core/tasks/useTasks";

const places = {
  carousel: {
    kind: "featured_task",
    action: "task_card_action",
    location: "home_carousel",
    pressed: "Task action pressed for task:",
    succeeded: "Task action executed successfully",
    failed: "Task action failed",
    threw: "Error executing task action:",
  },
  list: {
    kind: "more_task",
    action: "more_task_action",
    location: "home_list",
    pressed: "More task pressed for task:",
    succeeded: "More task action executed successfully",
    failed: "More task action failed",
    threw: "Error executing more task action:",
  },
};

/** Runs a task's action, and reports where on the screen it was pressed. */
export function useTaskRunner(log: ReturnType<typeof logger.child>) {
  const analytics = useAnalytics();
  const { executeAction, pendingTasks } = useTaskActions();

  async function run(task: TaskConfig, place: keyof typeof places) {
    const { kind, action, location, pressed, succeeded, failed, threw } = places[place];
    const taskId = task.id;
    log.info(pressed, { taskId });
    analytics.logTaskEvent(taskId, "started", kind);
    analytics.logUserAction(action, { task_id: taskId, location });
    try {
      if (await executeAction(taskId, task)) log.info(succeeded, { taskId });
      else log.error(failed, { taskId });
    } catch (error) {
      log.error(threw, { taskId, error });
    }
  }
  return { run, pendingTasks };
}
