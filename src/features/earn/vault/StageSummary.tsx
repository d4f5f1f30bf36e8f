import { View } from "react-native";
import { round } from "@/i18n/decimal";
import { useTranslation } from "@/i18n/i18n";
import { RewardStars } from "@/ui/icons/rewardStars";
import { TouchFinger } from "@/ui/icons/touchFinger";
import { UserFriends } from "@/ui/icons/userFriends";
import { ThemedText } from "@/ui/ThemedText";
import { VaultPicture } from "../illustrations/vaults";
import { CompletedPill, CountdownPill, inThousands, RewardRow } from "./badges";
import { HowItWorks, Step } from "./HowItWorks";
import { MilestoneProgress } from "./MilestoneProgress";
import type { VaultMission, VaultMissionStage } from "./useVaultMission";

/** A stage's reward in dollars, with two decimals. */
export const rewardAmount = ({ reward }: VaultMissionStage) => round(reward.usd, 2);

interface StageSummaryProps {
  stage: VaultMissionStage;
  mission: VaultMission;
  totalFriends: number | undefined;
}

/** The current vault: its picture, its progress, its reward and the steps that open it. */
export function StageSummary({ stage, mission, totalFriends }: StageSummaryProps) {
  const { t } = useTranslation("vaultMission");
  const { stageIndex, milestone, isCompleted } = stage;
  const amount = rewardAmount(stage);
  const thousands = inThousands(stage.reward.points);
  const nextStep =
    totalFriends === undefined
      ? "--"
      : t("nextStep", { count: Math.max(0, milestone - totalFriends) });
  return (
    <>
      <View className="gap-2">
        <View className="items-center">
          <VaultPicture stageIndex={stageIndex} size={176} />
        </View>
        <MilestoneProgress
          milestones={mission.allStages}
          currentProgress={stage.progress}
          currentStageIndex={stageIndex}
        />
        <View className="flex-row gap-4">
          <ThemedText type="Body/SM/Regular" className="flex-1 text-neutral-600">
            {!isCompleted && nextStep}
          </ThemedText>
          <View className="items-end">
            <ThemedText type="Heading/XSM/Semi-bold" className="text-neutral-900">
              {`$${amount}`}
            </ThemedText>
            <ThemedText type="Body/XSM/Regular" className="text-neutral-600">
              {t("points", { count: Number(thousands) })}
            </ThemedText>
          </View>
        </View>
        {isCompleted ? (
          <CompletedPill label={t("completed")} />
        ) : (
          <CountdownPill format={(left) => t("countdown", left)} />
        )}
        <ThemedText role="heading" type="Heading/MD/Semi-bold" className="text-neutral-900">
          {stage.title}
        </ThemedText>
        <RewardRow usd={amount} points={`${thousands}k pts`} />
      </View>
      <HowItWorks title={t("howItWorks")}>
        <Step
          icon={UserFriends}
          text={t("inviteFriendsStep", { count: milestone })}
          count={`${totalFriends ?? "--"}/${milestone}`}
        />
        <Step
          icon={TouchFinger}
          text={t("completeActionStep")}
          count={`${mission.completedCount}/${milestone}`}
        />
        <Step icon={RewardStars} text={t("earnRewardStep", { amount })} />
      </HowItWorks>
    </>
  );
}
