import type { ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { useTranslation } from "@/i18n/i18n";
import { ErrorState } from "@/ui/ErrorState";
import { Loaded } from "@/ui/Loaded";
import { Spinner } from "@/ui/Spinner";
import { ThemedText } from "@/ui/ThemedText";
import { CompletedPill } from "./badges";
import { useVaultMission } from "./useVaultMission";
import { vaultCardFrame, VaultMissionCard } from "./VaultMissionCard";

interface RushGameCardProps {
  onActionPress: () => void;
  className?: string | undefined;
}

/** The vault card for other features' screens. It reads the mission itself. */
export function RushGameCard({ onActionPress, className }: RushGameCardProps) {
  const { t } = useTranslation("vaultMission");
  const { stageRead, allStages, totalProgress } = useVaultMission();
  const frame = (content: ReactNode) => (
    <View className={cn(vaultCardFrame, "mx-4 items-center justify-center", className)}>
      {content}
    </View>
  );
  return (
    <Loaded
      read={stageRead}
      loading={frame(<Spinner size={24} />)}
      error={frame(<ErrorState onRetry={stageRead.refetch} className="px-0 py-0" />)}
      none={frame(<ThemedText className="text-neutral-600">{t("none")}</ThemedText>)}
    >
      {(stage) => (
        <VaultMissionCard
          currentStage={stage}
          allStages={allStages}
          totalProgress={totalProgress}
          onActionPress={onActionPress}
          badge={stage.isCompleted ? <CompletedPill label="Completed" /> : undefined}
          readyHint="Ready to unlock!"
          className={cn("mx-4", className)}
        />
      )}
    </Loaded>
  );
}
