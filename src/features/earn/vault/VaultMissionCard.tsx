import type { ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { VaultPicture } from "../illustrations/vaults";
import { CountdownPill } from "./badges";
import { MilestoneProgress } from "./MilestoneProgress";
import type { VaultMissionStage } from "./useVaultMission";

/** The frame that the card shares with its placeholders. It grows only for large system fonts. */
export const vaultCardFrame = "min-h-60 rounded-2xl border border-neutral-200 bg-white px-5 py-4";

interface VaultMissionCardProps {
  currentStage: VaultMissionStage;
  allStages: VaultMissionStage[];
  /** The number of the user's qualified referrals. */
  totalProgress: number;
  onActionPress: () => void;
  /** Replaces the countdown. */
  badge?: ReactNode;
  /** The status line while the vault can be opened. */
  readyHint?: string | undefined;
  className?: string | undefined;
}

export function VaultMissionCard({
  currentStage,
  allStages,
  totalProgress,
  onActionPress,
  badge,
  readyHint = "",
  className,
}: VaultMissionCardProps) {
  const { stageIndex, title, milestone, progress, reward, canUnlock, isCompleted } = currentStage;
  const remaining = Math.max(0, milestone - totalProgress);
  const nextStep = `Next: Refer ${remaining} more friend${remaining === 1 ? "" : "s"}`;
  const doneHint = canUnlock ? readyHint : "Completed";
  return (
    <View className={cn(vaultCardFrame, "justify-between", className)}>
      <View className="min-h-20 flex-row items-center gap-3">
        <VaultPicture stageIndex={stageIndex} size={80} />
        <View className="flex-1 gap-2">
          {badge ?? <CountdownPill />}
          <ThemedText type="Heading/SM/Semi-bold" numberOfLines={2} className="text-neutral-900">
            {title}
          </ThemedText>
        </View>
      </View>
      <MilestoneProgress
        milestones={allStages}
        currentProgress={progress}
        currentStageIndex={stageIndex}
        height={8}
      />
      <View className="flex-row items-center gap-2">
        <ThemedText type="Body/XSM/Regular" className="flex-1 text-neutral-600">
          {progress < 100 ? nextStep : doneHint}
        </ThemedText>
        <ThemedText type="Body/XSM/Semi-bold" className="text-neutral-900">
          {`$${reward.usd} • ${reward.points} pts`}
        </ThemedText>
      </View>
      <Button
        size="xsm"
        disabled={isCompleted}
        onPress={() => onActionPress()}
        className="bg-neutral-900"
      >
        <Text className="text-sm">
          {canUnlock ? "Open vault" : isCompleted ? "Completed" : "View vault"}
        </Text>
      </Button>
    </View>
  );
}
