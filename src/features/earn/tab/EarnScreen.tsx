import { useFocusEffect } from "expo-router";
import { useBottomTabBarHeight } from "expo-router/js-tabs";
import { useCallback } from "react";
import { View } from "react-native";
import { useScreenTracking } from "@/core/analytics/useScreenTracking";
import { logger } from "@/core/logger";
import { usePointsBalance } from "@/core/points";
import { useTaskSystem } from "@/core/tasks/useTasks";
import { useTranslation } from "@/i18n/i18n";
import { HeaderActions } from "@/ui/HeaderActions";
import { Loaded } from "@/ui/Loaded";
import { SafeArea } from "@/ui/SafeArea";
import { SectionTitle, TabHeader } from "@/ui/TabHeader";
import { ThemedText } from "@/ui/ThemedText";
import { TaskList } from "../tasks/TaskList";
import { useTaskRunner } from "../tasks/useTaskRunner";
import { EarnMoneySection } from "./EarnMoneySection";

const log = logger.child({ screen: "EarnScreen" });

export function EarnScreen() {
  useScreenTracking("Earn");
  const { t } = useTranslation();
  const tabBarHeight = useBottomTabBarHeight();
  const { data: balance, refetch: refetchPoints } = usePointsBalance();
  const points = balance?.totalPoint ?? null;
  const { listRead, refetchTaskPageConfig } = useTaskSystem();
  const { run, pendingTasks } = useTaskRunner(log);

  const refresh = useCallback(
    () => Promise.all([refetchPoints(), refetchTaskPageConfig()]),
    [refetchPoints, refetchTaskPageConfig],
  );
  useFocusEffect(
    useCallback(() => {
      log.info("Earn screen focused, refreshing data");
      void refresh();
    }, [refresh]),
  );

  return (
    <SafeArea
      edges={["top", "left", "right"]}
      className="bg-neutral-100"
      header={
        <TabHeader title={t("common.earn")}>
          <HeaderActions />
        </TabHeader>
      }
      onRefresh={refresh}
    >
      <View className="gap-6 px-4 pt-2" style={{ paddingBottom: tabBarHeight }}>
        <EarnMoneySection />
        <View className="gap-1">
          <View className="flex-row items-center justify-between gap-4">
            <SectionTitle>{t("earn.earnPoints")}</SectionTitle>
            <View className="rounded-full bg-info-100 px-3 py-1">
              <ThemedText type="Body/SM/Semi-bold" className="text-info-700">
                {`${points === null ? "--" : Number(points).toLocaleString()} pts`}
              </ThemedText>
            </View>
          </View>
          <ThemedText type="Body/SM/Regular" className="text-neutral-700">
            {t("earn.earnPointsSubtitle")}
          </ThemedText>
          <View className="mt-2 min-h-14 rounded-2xl bg-white px-4">
            <Loaded
              read={listRead}
              loading={
                <ThemedText type="Body/SM/Regular" className="py-10 text-center text-neutral-600">
                  {t("earn.loadingTasks")}
                </ThemedText>
              }
              none={null}
            >
              {(tasks) => (
                <TaskList
                  tasks={tasks}
                  pendingTasks={pendingTasks}
                  onRun={(task) => run(task, "list")}
                />
              )}
            </Loaded>
          </View>
        </View>
      </View>
    </SafeArea>
  );
}
