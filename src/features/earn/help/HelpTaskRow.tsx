import { centsToDollars } from "@/i18n/money";
import { TaskButton, TaskRow } from "../tasks/TaskRow";
import { RewardRow } from "../vault/badges";
import type { FriendHelpTask } from "./helpTasks";

interface HelpTaskRowProps {
  task: FriendHelpTask;
  pointsText: string;
  buttonLabel: string;
  onPress: () => void;
  isLast: boolean;
}

export function HelpTaskRow({ task, pointsText, buttonLabel, onPress, isLast }: HelpTaskRowProps) {
  return (
    <TaskRow
      icon={task.image}
      iconSize={24}
      title={task.name}
      reward={<RewardRow usd={centsToDollars(task.points)} points={pointsText} />}
      description={task.description}
      action={<TaskButton label={buttonLabel} onPress={onPress} />}
      isLast={isLast}
    />
  );
}
