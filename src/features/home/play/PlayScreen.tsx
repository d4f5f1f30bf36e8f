import { router, type Href } from "expo-router";
import { useBottomTabBarHeight } from "expo-router/js-tabs";
import { memo, type ReactNode } from "react";
import { View } from "react-native";
import { useScreenTracking } from "@/core/analytics/useScreenTracking";
import { useExclusiveDaverizuz } from "@/features/ambassador/exclusive/useExclusiveDaverizuz";
import { useInvalidateFridayDraw } from "@/features/fridaydraw/queries";
import { useFridayDrawSeries } from "@/features/fridaydraw/series/useFridayDrawSeries";
import { useWaitingDraws } from "@/features/fridaydraw/series/useWaitingDraws";
import { LuckyDrawSection } from "@/features/luckydraw/lists/LuckyDrawSection";
import { useTranslation } from "@/i18n/i18n";
import { useAdminAccess } from "@/shell/admin/useAdminAccess";
import { HeaderActions } from "@/ui/HeaderActions";
import { ChevronRight } from "@/ui/icons/chevronRight";
import { Pressable } from "@/ui/Pressable";
import { SafeArea } from "@/ui/SafeArea";
import { TabHeader } from "@/ui/TabHeader";
import { ThemedText } from "@/ui/ThemedText";
import { AfterFirstPaint } from "../AfterFirstPaint";
import { ExclusiveDaverizuzSection } from "../draws/ExclusiveDaverizuzSection";
import { FridayDrawSection } from "../draws/FridayDrawSection";
import { useSettled } from "../useSettled";

export function PlayScreen() {
  useScreenTracking("Play");
  const { t } = useTranslation("menu");
  const { invalidateAll } = useInvalidateFridayDraw();
  return (
    <SafeArea
      edges={["top", "left", "right"]}
      className="bg-neutral-100"
      header={
        <TabHeader title={t("play")}>
          <HeaderActions />
        </TabHeader>
      }
      onRefresh={invalidateAll}
    >
      <AfterFirstPaint>
        <Sections />
      </AfterFirstPaint>
    </SafeArea>
  );
}

/** Memoised, because screen tracking renders the screen again at every navigation in the app. */
const Sections = memo(function Sections() {
  const { canAccessAdminFeatures } = useAdminAccess();
  return (
    <View className="gap-6 pt-2" style={{ paddingBottom: useBottomTabBarHeight() }}>
      <ExclusiveDaverizuzSection expanded />
      <FridayDrawSection expanded />
      <AfterDraws>
        <LuckyDrawSection expanded className="px-4" />
        {canAccessAdminFeatures && (
          <View className="gap-3 px-4">
            <AdminTile label="Friday Draw Admin" href="/fridaydraw/admin" />
            <AdminTile label="Exclusive Draw Admin" href="/ambassador/admin/exclusive-draw" />
          </View>
        )}
      </AfterDraws>
    </View>
  );
});

/** Waits for both sections above, which would otherwise push these buttons away from a finger. */
function AfterDraws({ children }: { children: ReactNode }) {
  const exclusive = useExclusiveDaverizuz();
  const series = useFridayDrawSeries();
  const waiting = useWaitingDraws();
  const isLoading = exclusive.isLoading || series.isLoading || waiting.isLoading;
  return useSettled(isLoading) ? children : null;
}

const AdminTile = ({ label, href }: { label: string; href: Href }) => (
  <Pressable
    role="button"
    onPress={() => router.push(href)}
    className="flex-row items-center justify-between rounded-2xl bg-warning-100 p-4 active:opacity-70"
  >
    <ThemedText type="Body/MD/Semi-bold" className="text-warning-700">
      {label}
    </ThemedText>
    <ChevronRight className="size-4 text-warning-700" />
  </Pressable>
);
