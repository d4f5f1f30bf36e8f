import { router } from "expo-router";
import { View } from "react-native";
import { useScreenTracking } from "@/core/analytics/useScreenTracking";
import { logger } from "@/core/logger";
import { useProfile } from "@/core/profile";
import { useTaskSystem } from "@/core/tasks/useTasks";
import { useActiveCampaigns, useCampaignsByType } from "@/features/earn/campaigns";
import { TaskList } from "@/features/earn/tasks/TaskList";
import { useTaskRunner } from "@/features/earn/tasks/useTaskRunner";
import { RushGameCard } from "@/features/earn/vault/RushGameCard";
import { ParallaxCarousel } from "@/ui/carousel/ParallaxCarousel";
import { HeaderActions } from "@/ui/HeaderActions";
import { SafeArea } from "@/ui/SafeArea";
import { SectionTitle, TabHeader } from "@/ui/TabHeader";
import { ThemedText } from "@/ui/ThemedText";
import { TaskCard } from "../tasks/TaskCard";
import { TaskToastProvider } from "../tasks/TaskToastProvider";
import { NewUserMission } from "./NewUserMission";
import { SummaryCarousel } from "./SummaryCarousel";

const log = logger.child({ screen: "HomeScreen" });

const Loading = ({ children }: { children: string }) => (
  <ThemedText type="Body/SM/Regular" className="py-6 text-center text-neutral-600">
    {children}
  </ThemedText>
);

/** A home screen built around missions. It is on trial, and nothing links to it. */
export function HomeScreen() {
  useScreenTracking("Home");
  useActiveCampaigns();
  useCampaignsByType("LINK_SOCIAL_ACCOUNT");
  const { profile } = useProfile();
  const { carouselTasks, listTasks, loading } = useTaskSystem();
  const { run, pendingTasks } = useTaskRunner(log);

  const missions = [
    <RushGameCard key="vault" onActionPress={() => router.push("/earn/vault-mission")} />,
    ...carouselTasks.map((task) => (
      <TaskCard
        key={task.id}
        item={task}
        isPending={pendingTasks.has(task.id)}
        onActionPress={() => void run(task, "carousel")}
      />
    )),
  ];

  return (
    <TaskToastProvider>
      <SafeArea edges={["top", "left", "right"]} className="bg-neutral-100">
        <TabHeader title={`Hi, ${profile?.username || "--"}`}>
          <HeaderActions showWallet showNotifications />
        </TabHeader>
        <View className="gap-3 pb-20">
          <SummaryCarousel />
          <SectionTitle className="px-4 pt-3">Complete and earn</SectionTitle>
          {loading ? (
            <View className="h-60 justify-center">
              <Loading>Loading tasks...</Loading>
            </View>
          ) : (
            <ParallaxCarousel
              data={missions}
              renderItem={({ item }) => item}
              height={240}
              loop={false}
              showPagination
              className="overflow-hidden"
              paginationClassName="justify-center pt-3"
            />
          )}
          <SectionTitle className="px-4">More ways to earn</SectionTitle>
          <View className="mx-4 min-h-8 rounded-2xl bg-white px-4">
            {loading ? (
              <Loading>Loading more tasks...</Loading>
            ) : (
              <TaskList
                tasks={listTasks.filter(({ status }) => !status.completed)}
                pendingTasks={pendingTasks}
                onRun={(task) => run(task, "list")}
              />
            )}
          </View>
        </View>
      </SafeArea>
      <NewUserMission />
    </TaskToastProvider>
  );
}
