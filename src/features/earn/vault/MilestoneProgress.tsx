import { View } from "react-native";
import { cn } from "@/core/classNames";
import { Gradient } from "@/ui/Gradient";
import { IcGift } from "@/ui/icons/icGift";
import type { Drawing } from "../illustrations/shapes";
import { barFill, nodePosition } from "./progress";

export interface MilestoneEntry {
  milestone: number;
  image: Drawing;
}

interface MilestoneProgressProps {
  milestones: MilestoneEntry[];
  /** The current stage's progress, in percent. */
  currentProgress: number;
  currentStageIndex: number;
  /** The bar's height. The nodes reach 15 points above and below it. */
  height?: number | undefined;
}

const node = "absolute top-0 size-10 items-center justify-center rounded-full border-[3px]";

/** A bar with a node for every opened vault, and a gift at its end for the current one. */
export function MilestoneProgress({
  milestones,
  currentProgress,
  currentStageIndex,
  height = 10,
}: MilestoneProgressProps) {
  const count = milestones.length;
  const isFull = currentProgress >= 100;
  const opened = milestones.slice(0, Math.min(currentStageIndex, count - 1));
  return (
    <View
      accessible
      role="progressbar"
      aria-label={`${currentStageIndex + 1} / ${count}`}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={currentProgress}
      className="justify-center"
      style={{ height: height + 30 }}
    >
      <View className="overflow-hidden rounded-full bg-neutral-200" style={{ height }}>
        <View
          className="h-full overflow-hidden rounded-full"
          style={{ width: `${barFill(count, currentStageIndex, currentProgress)}%` }}
        >
          <Gradient colors={["#3A86FF", "#34C759"]} className="flex-1" />
        </View>
      </View>
      <View
        className={cn(
          node,
          "right-0",
          isFull ? "border-success-500 bg-success-500" : "border-white bg-neutral-200",
        )}
      >
        <IcGift className={cn("size-5", isFull ? "text-white" : "text-neutral-600")} />
      </View>
      {opened.map(({ milestone, image: Picture }, index) => (
        <View
          key={milestone}
          className={cn(node, "-ml-5 border-success-500 bg-background")}
          style={{ left: `${nodePosition(index, count)}%` }}
        >
          <Picture width={16} height={16} />
        </View>
      ))}
    </View>
  );
}
