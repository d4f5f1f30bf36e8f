import type { TaskConfig } from "@/core/tasks/taskConfig";
import { MoreTaskItem } from "./MoreTaskItem";

interface TaskListProps {
  tasks: TaskConfig[];
  /** The ids of the tasks whose action is running. */
  pendingTasks: ReadonlySet<string>;
  onRun: (task: TaskConfig) => unknown;
}

/** One row for each task. The caller draws the card around them, with its side padding. */
export function TaskList({ tasks, pendingTasks, onRun }: TaskListProps) {
  return tasks.map((task, index) => (
    <MoreTaskItem
      key={task.id}
      item={{
        title: task.title,
        description: task.description,
        points: String(task.reward.points),
        icon: task.media.icon,
      }}
      onClick={() => void onRun(task)}
      isLast={index === tasks.length - 1}
      isPending={pendingTasks.has(task.id)}
      isCompleted={task.status?.completed}
    />
  ));
}
