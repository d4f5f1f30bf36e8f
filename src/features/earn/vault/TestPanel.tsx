import { View } from "react-native";
import { useAnalytics } from "@/core/analytics/useAnalytics";
import { rawMessageOf } from "@/core/api/errors";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { toast } from "@/ui/toast/toast";
import { completeTestInvite } from "./service";
import { rewardAmount } from "./StageSummary";
import type { VaultMission, VaultMissionStage } from "./useVaultMission";

/**
 * Lets testers of preview builds climb the ladder without inviting anybody. It scrolls with the
 * vault's picture, so that it never covers a friend's button.
 */
export function TestPanel({ stage, mission }: { stage: VaultMissionStage; mission: VaultMission }) {
  const { t } = useTranslation("vaultMission");
  const { logUserAction } = useAnalytics();
  const { currentStageIndex, totalProgress, allStages } = mission;

  async function simulateInvite() {
    logUserAction("test_complete_invite_clicked", {
      currentStage: currentStageIndex,
      totalProgress,
    });
    try {
      const { data, error } = await completeTestInvite();
      if (!data?.success) {
        return toast.error(t("testFailedTitle"), rawMessageOf(error, t("testFailedMessage")));
      }
      toast.success(t("testInviteCompleteTitle"), t("testInviteCompleteMessage"));
      await mission.refreshVault();
    } catch (error) {
      console.error("Test invite error:", error);
      toast.error(t("testErrorTitle"), t("testErrorMessage"));
    }
  }
  const showToast = () =>
    toast.celebration(t("nextVaultTitle"), t("nextVaultMessage", { amount: rewardAmount(stage) }));

  return (
    <View className="absolute right-4 top-6 w-28 gap-1 rounded-lg border border-neutral-200 bg-white/90 p-2">
      <Text className="text-xs text-neutral-900">
        {t("stageProgress", { current: currentStageIndex + 1, total: allStages.length })}
      </Text>
      <Text className="text-xs text-neutral-700">
        {t("progress", { current: totalProgress, total: stage.milestone })}
      </Text>
      <Button size="none" onPress={simulateInvite} className="bg-play-to p-1.5">
        <Text className="shrink text-center text-[11px]">{t("simulateInvite")}</Text>
      </Button>
      <Button variant="secondary" size="none" onPress={showToast} className="p-1.5">
        <Text className="text-[11px]">{t("testToast")}</Text>
      </Button>
    </View>
  );
}
