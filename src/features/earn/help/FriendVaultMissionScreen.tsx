import { router, type Href } from "expo-router";
import { View } from "react-native";
import { useAnalytics } from "@/core/analytics/useAnalytics";
import { useScreenTracking } from "@/core/analytics/useScreenTracking";
import { logger } from "@/core/logger";
import { openUrl } from "@/device/browser";
import { useTranslation } from "@/i18n/i18n";
import { centsToDollars } from "@/i18n/money";
import { IcUser } from "@/ui/icons/icUser";
import { RewardStars } from "@/ui/icons/rewardStars";
import { UserFriends } from "@/ui/icons/userFriends";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { SafeArea } from "@/ui/SafeArea";
import { ThemedText } from "@/ui/ThemedText";
import { useRouteParams } from "@/ui/useRouteParams";
import { YellowVault } from "../illustrations/vaults";
import { CountdownPill, HOUR, inThousands } from "../vault/badges";
import { HowItWorks, Step } from "../vault/HowItWorks";
import { HelpTaskRow } from "./HelpTaskRow";
import { FRIENDS_HELP_TASKS, type FriendHelpTask } from "./helpTasks";

/** The backend doesn't tell a friend's reward, so every friend's vault shows this one. */
const vaultPoints = 28_250;

export function FriendVaultMissionScreen() {
  useScreenTracking("FriendVaultMissionScreen");
  const { t } = useTranslation("friendVaultMission");
  const { logUserAction } = useAnalytics();
  const { friendId } = useRouteParams<{ friendId?: string }>();
  const pointsText = (points: number) => t("points", { points: inThousands(points) });

  function run({ action: { type, payload } }: FriendHelpTask) {
    logUserAction("friend_vault_task_clicked", { friend_id: friendId, task_id: payload.url });
    if (type === "NAVIGATE") router.push(payload.url as Href);
    else openUrl(payload.url).catch((error: unknown) => logger.error("Failed to open X", error));
  }

  return (
    <SafeArea
      edges={["top", "left", "right"]}
      className="bg-background"
      header={<NavigationHeader type="back" title={t("title")} />}
    >
      <View className="gap-6 px-4 pb-10 pt-2">
        <View className="items-center">
          <YellowVault width={176} height={176} />
          <ThemedText type="Heading/LG/Semi-bold" className="pt-2 text-neutral-900">
            {`$${centsToDollars(vaultPoints)}`}
          </ThemedText>
          <ThemedText type="Body/SM/Regular" className="text-neutral-600">
            {pointsText(vaultPoints)}
          </ThemedText>
        </View>
        <View>
          <CountdownPill span={2 * HOUR} />
          <ThemedText role="heading" type="Heading/SM/Semi-bold" className="py-2 text-neutral-900">
            {t("mainTitle")}
          </ThemedText>
          {FRIENDS_HELP_TASKS.map((task) => (
            <HelpTaskRow
              key={task.id}
              task={task}
              pointsText={pointsText(task.points)}
              buttonLabel={task.name}
              onPress={() => run(task)}
              isLast={task === FRIENDS_HELP_TASKS.at(-1)}
            />
          ))}
        </View>
        <HowItWorks title={t("howItWorksTitle")}>
          <Step icon={UserFriends} text={t("howItWorksStep1")} />
          <Step icon={IcUser} text={t("howItWorksStep2")} />
          <Step icon={RewardStars} text={t("howItWorksStep3")} isMuted />
        </HowItWorks>
      </View>
    </SafeArea>
  );
}
