import { router } from "expo-router";
import { useState, type ReactNode } from "react";
import { View } from "react-native";
import { useAnalytics } from "@/core/analytics/useAnalytics";
import { useScreenTracking } from "@/core/analytics/useScreenTracking";
import { APP_ENV } from "@/core/constants";
import { i18n, useTranslation } from "@/i18n/i18n";
import { BottomAction } from "@/ui/BottomAction";
import { Button } from "@/ui/Button";
import { Confetti } from "@/ui/Confetti";
import { EmptyState } from "@/ui/EmptyState";
import { ErrorState } from "@/ui/ErrorState";
import { Loaded } from "@/ui/Loaded";
import { LoaderButton } from "@/ui/LoaderButton";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { SafeArea } from "@/ui/SafeArea";
import { Text } from "@/ui/Text";
import { toast } from "@/ui/toast/toast";
import { useFriends } from "../friends/useFriends";
import { VaultPicture } from "../illustrations/vaults";
import { LoadingNotice } from "../LoadingNotice";
import { FriendsWhoHelped } from "./FriendsWhoHelped";
import { rewardAmount, StageSummary } from "./StageSummary";
import { TestPanel } from "./TestPanel";
import { useVaultMission, type VaultMission, type VaultMissionStage } from "./useVaultMission";

const confetti = { duration: 2500, particleCount: 30 };
const nextVaultDelay = 3000;

export function VaultMissionScreen() {
  useScreenTracking("VaultMissionScreen");
  const { t } = useTranslation("vaultMission");
  const mission = useVaultMission();
  const { stageRead } = mission;
  const notice = (content: ReactNode) => (
    <SafeArea
      className="bg-background"
      header={<NavigationHeader type="back" />}
      onRefresh={stageRead.refetch}
    >
      {content}
    </SafeArea>
  );
  return (
    <Loaded
      read={stageRead}
      loading={notice(<LoadingNotice text={t("loading")} className="flex-1" />)}
      error={notice(<ErrorState onRetry={stageRead.refetch} />)}
      none={notice(
        <EmptyState illustration={<VaultPicture stageIndex={0} size={120} />} title={t("none")} />,
      )}
    >
      {(stage) => <Vault stage={stage} mission={mission} />}
    </Loaded>
  );
}

function Vault({ stage, mission }: { stage: VaultMissionStage; mission: VaultMission }) {
  const { t } = useTranslation("vaultMission");
  const { friendsRead, totalFriends, refreshFriends } = useFriends();
  const [isCelebrating, setIsCelebrating] = useState(false);
  return (
    <View className="flex-1">
      <SafeArea
        edges={["top", "left", "right"]}
        className="bg-background"
        header={<NavigationHeader type="back" title={t("title")} />}
        onRefresh={() => Promise.all([mission.refreshVault(), refreshFriends()])}
        bottomAction={
          !mission.allStagesCompleted && (
            <BottomAction className="pb-2">
              <MainAction stage={stage} mission={mission} onOpened={() => setIsCelebrating(true)} />
            </BottomAction>
          )
        }
        // The tab bar below already keeps the bottom inset.
        bottomContainerStyle={{ paddingBottom: 0 }}
      >
        <View className="gap-6 px-4 pb-10 pt-2">
          <StageSummary stage={stage} mission={mission} totalFriends={totalFriends} />
          <FriendsWhoHelped friends={friendsRead} target={stage.milestone} />
        </View>
        {APP_ENV === "preview" && <TestPanel stage={stage} mission={mission} />}
      </SafeArea>
      <Confetti
        visible={isCelebrating}
        config={confetti}
        onComplete={() => setIsCelebrating(false)}
      />
    </View>
  );
}

interface MainActionProps {
  stage: VaultMissionStage;
  mission: VaultMission;
  onOpened: () => void;
}

function MainAction({ stage, mission, onOpened }: MainActionProps) {
  const { t } = useTranslation("vaultMission");
  const { logUserAction } = useAnalytics();
  const { unlocking } = mission;

  async function open() {
    const { stageIndex, progress } = stage;
    logUserAction("vault_unlock_button_clicked", { stageIndex, progress });
    try {
      const { success, message, isUnconfirmed } = await mission.unlockVault();
      if (isUnconfirmed) {
        return toast.info(i18n.t("common.unconfirmedTitle"), i18n.t("common.unconfirmedMessage"));
      }
      if (!success) return toast.error(t("unlockErrorTitle"), message || t("unlockErrorMessage"));

      onOpened();
      const amount = rewardAmount(stage);
      toast.vaultUnlock(t("unlockSuccessTitle"), t("unlockSuccessMessage", { amount }));
      await mission.refreshVault();

      const next = mission.allStages[stageIndex + 1];
      if (!next) return;
      const nextReward = t("nextVaultMessage", { amount: rewardAmount(next) });
      // The toast belongs to the whole app, so it also shows after the user has left.
      setTimeout(() => toast.celebration(t("nextVaultTitle"), nextReward), nextVaultDelay);
    } catch {
      toast.error(t("unlockErrorGenericTitle"), t("unlockErrorGenericMessage"));
    }
  }

  function invite() {
    logUserAction("vault_invite_friends_clicked");
    router.push("/earn/invite-friends");
  }

  return stage.canUnlock || unlocking ? (
    <LoaderButton loading={unlocking} showChildrenOnLoading onPress={open}>
      <Text>{t(unlocking ? "openingVault" : "openVault")}</Text>
    </LoaderButton>
  ) : (
    <Button onPress={invite}>
      <Text>{t("inviteMoreFriends")}</Text>
    </Button>
  );
}
