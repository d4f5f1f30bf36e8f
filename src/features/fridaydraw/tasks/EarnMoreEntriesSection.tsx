import { useEffect } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { ArrowRight } from "@/ui/icons/arrowRight";
import { CheckCircleFill } from "@/ui/icons/checkCircleFill";
import { IcGiftBox } from "@/ui/icons/icGiftBox";
import type { IconComponent } from "@/ui/icons/icon";
import { TaskCalendar } from "@/ui/icons/taskCalendar";
import { TaskCard } from "@/ui/icons/taskCard";
import { TaskDollar } from "@/ui/icons/taskDollar";
import { TaskEntries } from "@/ui/icons/taskEntries";
import { TaskSavings } from "@/ui/icons/taskSavings";
import { TaskSpend } from "@/ui/icons/taskSpend";
import { TaskUser } from "@/ui/icons/taskUser";
import { TaskWallet } from "@/ui/icons/taskWallet";
import { Spinner } from "@/ui/Spinner";
import { SuccessTick } from "@/ui/SuccessTick";
import { ThemedText } from "@/ui/ThemedText";
import type { FridayDrawEntrySourceType } from "../model";
import { useFridayDraw } from "../useFridayDraw";
import { EntriesBadge } from "../widgets/EntriesBadge";
import { Section, type CampaignSectionProps } from "../widgets/Section";
import type { FridayDrawTask } from "./taskList";
import { log, useTaskActions } from "./useTaskActions";

const icons: { [Type in FridayDrawEntrySourceType]?: IconComponent } = {
  RETWEET: TaskUser,
  GRAND_SERIES: TaskCalendar,
  AMBASSADOR_DAVERIZUZ: IcGiftBox,
  VEVOZAVO_CARD_ACTIVATE: TaskCard,
  VEVOZAVO_SPEND: TaskSpend,
  SWAP: TaskWallet,
  ONRAMPER: TaskDollar,
  GROWTH: TaskSavings,
};

export function TaskIcon({ type }: { type: FridayDrawEntrySourceType }) {
  const Icon = icons[type] ?? TaskEntries;
  return <Icon className="size-8 text-info-500" />;
}

/** Check-in and invitations have sections of their own. */
const isListed = ({ type }: FridayDrawTask) => type !== "DAILY_CHECKIN" && type !== "INVITE";

export function EarnMoreEntriesSection({ campaignId, disabled = false }: CampaignSectionProps) {
  const { t } = useTranslation("fridayDraw.earnMore");
  const draw = useFridayDraw({ campaignId });
  const { processingId, succeededId, handleTaskPress } = useTaskActions(draw);
  const displayTasks = draw.tasks.filter(isListed).map((task) => ({
    ...task,
    isCompleted: task.status === "completed",
    isProcessing: task.id === processingId,
    showSuccessAnimation: task.id === succeededId,
  }));
  useEffect(() => void log.info("displayTasks", { displayTasks }));

  if (displayTasks.length === 0) return null;
  return (
    <Section title={t("title")} description={t("description")}>
      <View>
        {displayTasks.map((task, index) => (
          <View
            key={task.id}
            className={cn(
              "flex-row items-center gap-3 py-4",
              index > 0 && "border-t border-neutral-200",
            )}
          >
            <TaskIcon type={task.type} />
            <View className="flex-1 items-start gap-1.5">
              <ThemedText type="Body/SM/Semi-bold" className="text-neutral-900">
                {task.title}
              </ThemedText>
              <EntriesBadge count={task.reward} />
              <ThemedText type="Body/XSM/Regular" className="leading-4 text-neutral-600">
                {task.description}
              </ThemedText>
            </View>
            {task.isCompleted ? (
              <DoneMark title={task.title} isFresh={task.showSuccessAnimation} />
            ) : (
              <Button
                size="xsm"
                aria-label={task.title}
                aria-busy={task.isProcessing}
                disabled={disabled || task.isProcessing}
                onPress={() => handleTaskPress(task)}
                className="w-12 bg-neutral-900 px-0"
              >
                {task.isProcessing ? <Spinner size={18} /> : <ArrowRight className="size-4" />}
              </Button>
            )}
          </View>
        ))}
      </View>
    </Section>
  );
}

/** Shrinks the large tick to the size of the check mark that takes its place. */
const tickScale = { transform: [{ scale: 0.25 }] };

function DoneMark({ title, isFresh }: { title: string; isFresh: boolean }) {
  const { t } = useTranslation();
  return (
    <View
      accessible
      role="img"
      aria-label={`${title}: ${t("common.done")}`}
      className="h-16 w-12 items-center justify-center"
    >
      {isFresh ? (
        <View className="absolute" style={tickScale}>
          <SuccessTick />
        </View>
      ) : (
        <CheckCircleFill className="size-7 text-success-500" />
      )}
    </View>
  );
}
