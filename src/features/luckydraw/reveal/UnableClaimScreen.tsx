import { View } from "react-native";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { SafeArea } from "@/ui/SafeArea";
import { useRouteParams } from "@/ui/useRouteParams";
import { EmptyGift } from "../illustrations/gifts";
import { useGetLuckyDrawInfo } from "../queries";
import { Hero } from "../widgets/Hero";
import { Promotions } from "../widgets/promotions";
import { ScheduleTimeline, useScheduledTimeline } from "../widgets/ScheduleTimeline";
import { WinnersSection } from "../widgets/WinnersSection";
import { claimedWinnersOf } from "../winners";

/** For somebody who lost a scheduled draw, or didn't join it in time. */
export function UnableClaimScreen() {
  const { code } = useRouteParams<{ code?: string }>();
  const { data: group, isLoading } = useGetLuckyDrawInfo(code);
  const timeline = useScheduledTimeline(group?.status, group?.startTime);
  return (
    <SafeArea className="bg-background" header={<NavigationHeader />}>
      <View className="gap-6 px-4 pb-6">
        <Hero illustration={<EmptyGift />} title="No prize this time!" />
        <Promotions />
        <WinnersSection title="Winners" data={claimedWinnersOf(group)} isLoading={isLoading} />
        <ScheduleTimeline {...timeline} />
      </View>
    </SafeArea>
  );
}
