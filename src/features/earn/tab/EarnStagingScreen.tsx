import { router } from "expo-router";
import { View } from "react-native";
import { useAnalytics } from "@/core/analytics/useAnalytics";
import { useScreenTracking } from "@/core/analytics/useScreenTracking";
import { cn } from "@/core/classNames";
import { useUserAccount } from "@/core/userAccount";
import { formatPoints } from "@/i18n/money";
import { EmptyState } from "@/ui/EmptyState";
import { HeaderActions } from "@/ui/HeaderActions";
import { Loaded } from "@/ui/Loaded";
import { SafeArea } from "@/ui/SafeArea";
import { Skeleton } from "@/ui/Skeleton";
import { SectionTitle, TabHeader } from "@/ui/TabHeader";
import { ThemedText } from "@/ui/ThemedText";
import { useFriends } from "../friends/useFriends";
import { FriendHelpItem } from "../help/FriendHelpItem";
import { FriendsArt } from "../illustrations/people";
import { useVaultMission, type VaultMissionStage } from "../vault/useVaultMission";
import { vaultCardFrame, VaultMissionCard } from "../vault/VaultMissionCard";

/** A variant of the earn tab that is built around the vaults. No link or button opens it yet. */
export function EarnStagingScreen() {
  useScreenTracking("Earn");
  const total = useUserAccount().points?.totalPoint;
  return (
    <SafeArea
      edges={["top", "left", "right"]}
      className="bg-neutral-100"
      header={
        <TabHeader title="Earn">
          <HeaderActions showWallet showNotifications />
        </TabHeader>
      }
    >
      <View className="gap-6 px-4 pb-6 pt-2">
        <View>
          <ThemedText type="Display/MD/Semi-bold" className="text-neutral-900">
            {total === undefined ? "--" : formatPoints(total)}
          </ThemedText>
          <ThemedText className="text-neutral-700">{`${total ?? "--"} points`}</ThemedText>
        </View>
        <View className="gap-3">
          <SectionTitle>Your vault</SectionTitle>
          <OwnVault />
        </View>
        <View className="gap-3">
          <SectionTitle>{"Friends you're helping"}</SectionTitle>
          <FriendsVaults />
        </View>
      </View>
    </SafeArea>
  );
}

function OwnVault() {
  const { logUserAction } = useAnalytics();
  const { stageRead, allStages, totalProgress } = useVaultMission();
  const open = (stage: VaultMissionStage) => {
    logUserAction("earn_vault_action_pressed", {
      vault_id: stage.id,
      stage_index: stage.stageIndex,
      can_unlock: stage.canUnlock,
    });
    router.push("/earn/vault-mission");
  };
  return (
    <Loaded
      read={stageRead}
      loading={<Skeleton className="h-60 rounded-2xl" />}
      none={
        <View className={cn(vaultCardFrame, "items-center justify-center")}>
          <ThemedText className="text-neutral-600">No vault data available</ThemedText>
        </View>
      }
    >
      {(stage) => (
        <VaultMissionCard
          currentStage={stage}
          allStages={allStages}
          totalProgress={totalProgress}
          onActionPress={() => open(stage)}
        />
      )}
    </Loaded>
  );
}

function FriendsVaults() {
  const { logUserAction } = useAnalytics();
  const { friendsRead } = useFriends();
  const help = (friendId: string) => {
    logUserAction("earn_friend_help_pressed", { friend_id: friendId });
    router.push({ pathname: "/earn/friend-vault-mission", params: { friendId } });
  };
  return (
    <Loaded
      read={friendsRead}
      loading={<Skeleton className="h-48 rounded-2xl" />}
      none={
        <EmptyState
          illustration={<FriendsArt width={96} height={96} />}
          title="You're not helping any vaults yet"
          message="When a friend invites you to help unlock a vault, it'll show up here."
        />
      }
    >
      {(known) =>
        known.map((friend) => <FriendHelpItem key={friend.id} friend={friend} onPress={help} />)
      }
    </Loaded>
  );
}
