import { useEffect, useState } from "react";
import { ScrollView, View } from "react-native";
import { CampaignType } from "@/core/tasks/campaigns";
import { taskManager } from "@/core/tasks/taskManager";
import { useTaskSystem } from "@/core/tasks/useTasks";
import { systemAlert } from "@/device/systemAlert";
import { Separator } from "@/ui/Separator";
import { Hint, Label, Line, Note, Section, SmallButton, ValueRow, Wrap } from "../widgets";

type Campaign = ReturnType<typeof useTaskSystem>["campaignsWithStatus"][number];

const triggerEvent = (type: CampaignType) => taskManager.triggerTaskCompletionEvent(type);

/** There is no test mode: the buttons complete the user's real campaigns. */
export function TaskDebugger() {
  const { taskPageConfig, campaignsWithStatus: campaigns, stats, loading, error } = useTaskSystem();
  const [refreshing, setRefreshing] = useState(false);
  const tasksCount = campaigns.length;
  useEffect(() => {
    console.log("TaskDebugger - Data:", { loading, tasksCount, stats });
  }, [loading, tasksCount, stats]);

  if (loading || (error && tasksCount === 0)) {
    return (
      <Section>
        <Line>{loading ? "Loading task data..." : "The task data can't be read."}</Line>
      </Section>
    );
  }

  const { totalTasks, completedTasks, totalPoints, availablePoints } = stats;
  const figure = (value: number) => (error ? "--" : value);
  return (
    <Section title="Task system debugger">
      <Hint>
        Display all task information, support manual triggering of task completion events for
        testing
      </Hint>
      <Wrap>
        <SmallButton
          label={refreshing ? "Refreshing..." : "Refresh tasks"}
          disabled={refreshing}
          onPress={() => {
            setRefreshing(true);
            setTimeout(() => setRefreshing(false), 1000);
          }}
        />
        <SmallButton
          label="Simulate app download"
          tone="primary"
          onPress={() => triggerEvent(CampaignType.DOWNLOAD_MOBILE_APP)}
        />
      </Wrap>
      <Separator />
      <Wrap className="justify-between">
        <Line>Total tasks: {tasksCount}</Line>
        <Line>Config loaded: {taskPageConfig ? "✅" : "❌"}</Line>
      </Wrap>
      <Wrap className="justify-between">
        <Line>Completed: {figure(completedTasks)}</Line>
        <Line>Available: {figure(totalTasks - completedTasks)}</Line>
        <Line>
          Points: {figure(totalPoints - availablePoints)}/{figure(totalPoints)}
        </Line>
      </Wrap>
      <ScrollView nestedScrollEnabled style={{ maxHeight: 384 }}>
        <View className="gap-3">
          {campaigns.map((task) => (
            <TaskDebugItem key={task.id} task={task} onTriggerEvent={triggerEvent} />
          ))}
          {tasksCount === 0 && <Line>No task data</Line>}
        </View>
      </ScrollView>
    </Section>
  );
}

function TaskDebugItem({
  task,
  onTriggerEvent,
}: {
  task: Campaign;
  onTriggerEvent: (type: CampaignType) => void;
}) {
  const { id, type, status } = task;
  const confirmTrigger = () =>
    systemAlert(
      "Trigger task completion event",
      `Are you sure you want to trigger the ${type || "unknown"} task completion event?`,
      [
        { text: "Cancel", style: "cancel" },
        { text: "Confirm", onPress: () => type && onTriggerEvent(type) },
      ],
    );
  return (
    <Note title={task.name}>
      {status && (
        <Label className={status.completed ? "text-success-700" : "text-error-700"}>
          {status.completed ? "Eligible" : "Not Eligible"}
        </Label>
      )}
      <Hint>{task.description}</Hint>
      <Separator className="my-1" />
      <ValueRow label="ID:" value={id} />
      <ValueRow label="Type:" value={task.metadata?.campaign?.type ?? "Unknown"} />
      <ValueRow label="Points:" value={task.basePoint} />
      <ValueRow label="Campaign:" value={id || "N/A"} />
      <Wrap className="pt-1">
        <SmallButton label="Trigger event" onPress={confirmTrigger} />
        <SmallButton
          label="Execute action"
          onPress={() => void taskManager.executeTaskAction(id, task)}
        />
      </Wrap>
    </Note>
  );
}
