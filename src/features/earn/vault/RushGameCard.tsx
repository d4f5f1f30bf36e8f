import { View } from "react-native";
import { cn } from "@/core/classNames";
import { Spinner } from "@/ui/Spinner";
import { CompletedPill } from "./badges";
import { useVaultMission } from "./useVaultMission";
import { vaultCardFrame, VaultMissionCard } from "./VaultMissionCard";

interface RushGameCardProps {
  onActionPress: () => void;
  className?: string | undefined;
}

/** The vault card for other features' screens. It reads the mission itself. */
export function RushGameCard({ onActionPress, className }: RushGameCardProps) {
  const { currentStage, allStages, totalProgress, loading } = useVaultMission();
  if (loading || !currentStage) {
    return (
      <View className={cn(vaultCardFrame, "mx-4 items-center justify-center", className)}>
        <Spinner size={24} />
      </View>
    );
  }
  return (
    <VaultMissionCard
      currentStage={currentStage}
      allStages={allStages}
      totalProgress={totalProgress}
      onActionPress={onActionPress}
      badge={currentStage.isCompleted ? <CompletedPill label="Completed" /> : undefined}
      readyHint="Ready to unlock!"
      className={cn("mx-4", className)}
    />
  );
}
