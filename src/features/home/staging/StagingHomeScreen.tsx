import { router } from "expo-router";
import { useWindowDimensions, View } from "react-native";
import { useScreenTracking } from "@/core/analytics/useScreenTracking";
import { useProfile } from "@/core/profile";
import { useTaskSystem } from "@/core/tasks/useTasks";
import { useActiveCampaigns, useCampaignsByType } from "@/features/earn/campaigns";
import { TaskList } from "@/features/earn/tasks/TaskList";
import { RushGameCard } from "@/features/earn/vault/RushGameCard";
import { ParallaxCarousel } from "@/ui/carousel/ParallaxCarousel";
import { HeaderActions } from "@/ui/HeaderActions";
import { SafeArea } from "@/ui/SafeArea";
import { ThemedText } from "@/ui/ThemedText";
import { GreetingRow } from "../HomeHeader";
import { SectionHeading } from "../SectionHeading";
import { TaskCard } from "../tasks/TaskCard";
import { TaskToastProvider } from "../tasks/TaskToastProvider";
import { NewUserMission } from "./NewUserMission";
import { useTaskRunner } from "./useTaskRunner";

/** What these pages will show is not decided, so they are blank. */
const summaries = ["points", "Savings account", "High interest account"];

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
  const { width } = useWindowDimensions();
  const { profile } = useProfile();
  const { carouselTasks, listTasks, loading } = useTaskSystem();
  const { run, pendingTasks } = useTaskRunner();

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
  const carousel = { width, loop: false, showPagination: true, className: "overflow-hidden" };

  return (
    <TaskToastProvider>
      <SafeArea edges={["top", "left", "right"]} className="bg-neutral-100">
        <GreetingRow greeting={`Hi, ${profile?.username || "--"}`}>
          <HeaderActions showWallet showNotifications />
        </GreetingRow>
        <View className="gap-3 pb-20">
          <ParallaxCarousel
            {...carousel}
            data={summaries}
            renderItem={() => null}
            height={184}
            paginationClassName="absolute bottom-0 self-center"
          />
          <SectionHeading>Complete and earn</SectionHeading>
          {loading ? (
            <View className="h-60 justify-center">
              <Loading>Loading tasks...</Loading>
            </View>
          ) : (
            <ParallaxCarousel
              {...carousel}
              data={missions}
              renderItem={({ item }) => item}
              height={240}
              paginationClassName="justify-center pt-3"
            />
          )}
          <SectionHeading>More ways to earn</SectionHeading>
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
