import { View } from "react-native";
import { useReducedMotion } from "react-native-reanimated";
import { cn } from "@/core/classNames";
import { type DateInput } from "@/i18n/dates";
import { useTranslation } from "@/i18n/i18n";
import { AnimatedView } from "@/ui/AnimatedView";
import { PURPLE } from "@/ui/festiveArt";
import { ThemedText } from "@/ui/ThemedText";
import { useCountdown } from "@/ui/useCountdown";
import { useRest } from "@/ui/useRest";
import { getCurrentStageIndex, instantOf } from "../drawStatus";
import type { LuckyDrawGroupStatus } from "../model";
import { IconTitle } from "./CollapsibleSection";

export interface TimelineItem {
  id: string;
  title: string;
  description: string;
}

const stages = ["openToJoin", "drawActive", "drawClosed"] as const;

export function useScheduledTimeline(status?: LuckyDrawGroupStatus, startTime?: DateInput | null) {
  const { t } = useTranslation("luckyDrawScheduled.timeline");
  // The countdown renders the caller again at the start, which moves the stage on.
  useCountdown(instantOf(startTime), { interval: 60_000 });
  const items: TimelineItem[] = stages.map((stage, index) => ({
    id: String(index + 1),
    title: t(`${stage}.title`),
    description: t(`${stage}.description`),
  }));
  return { items, currentIndex: getCurrentStageIndex(status, startTime) };
}

interface TimelineProps {
  items: TimelineItem[];
  currentIndex: number;
  className?: string;
}

export function ScheduleTimeline({ className, ...timeline }: TimelineProps) {
  return (
    <View className={cn("gap-3", className)}>
      <IconTitle title="Lucky Draw timeline" />
      <Timeline {...timeline} className="rounded-2xl border border-neutral-200 bg-white p-4" />
    </View>
  );
}

export function Timeline({ items, currentIndex, className = "" }: TimelineProps) {
  return (
    <View role="list" className={className}>
      {items.map((item, index) => (
        <TimelineItemRow
          key={item.id}
          item={item}
          status={
            index < currentIndex ? "completed" : index === currentIndex ? "current" : "upcoming"
          }
          isLast={index === items.length - 1}
        />
      ))}
    </View>
  );
}

interface TimelineItemRowProps {
  item: TimelineItem;
  status: "completed" | "current" | "upcoming";
  isLast: boolean;
}

function TimelineItemRow({ item, status, isLast }: TimelineItemRowProps) {
  const isCompleted = status === "completed";
  return (
    <View role="listitem" className="flex-row gap-4">
      <View className="items-center gap-1 pt-1">
        <RippleDot isActive={status === "current"} isCompleted={isCompleted} />
        {!isLast && (
          <View
            className={cn("min-h-[60px] w-0.5 grow", isCompleted ? "bg-play-to" : "bg-neutral-300")}
          />
        )}
      </View>
      <View className={cn("flex-1 gap-1", !isLast && "pb-4")}>
        <ThemedText
          type="Body/SM/Semi-bold"
          className={status === "upcoming" ? "text-neutral-600" : "text-play-to"}
        >
          {item.title}
        </ThemedText>
        <ThemedText type="Body/SM/Regular" className="leading-5 text-neutral-600">
          {item.description}
        </ThemedText>
      </View>
    </View>
  );
}

const small = { opacity: 0.5, transform: [{ scale: 1 }] };
const large = { opacity: 0, transform: [{ scale: 2.5 }] };

/** Each ring grows for 1000 ms of the 1200 ms loop: the first pauses after that, the second before. */
const ripples = [
  { from: small, "83%": large, to: large },
  { from: small, "17%": small, to: large },
];

function RippleDot({ isActive, isCompleted }: { isActive: boolean; isCompleted: boolean }) {
  const isStill = useReducedMotion();
  const rest = useRest();
  return (
    <View
      className={cn(
        "size-3 rounded-full",
        isActive || isCompleted ? "bg-play-to" : "bg-neutral-300",
      )}
    >
      {isActive &&
        !isStill &&
        ripples.map((animationName, ring) => (
          <AnimatedView
            key={ring}
            style={{
              position: "absolute",
              width: 12,
              height: 12,
              borderRadius: 6,
              backgroundColor: PURPLE,
              animationName,
              animationDuration: 1200,
              animationTimingFunction: "ease-out",
              animationIterationCount: "infinite",
              ...rest,
            }}
          />
        ))}
    </View>
  );
}
