import { View } from "react-native";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { SafeArea } from "@/ui/SafeArea";
import { useRouteParams } from "@/ui/useRouteParams";
import { EmptyGift } from "../illustrations/gifts";
import type { LuckyDrawGroup } from "../model";
import { useGetLuckyDrawInfo } from "../queries";
import { Hero } from "../widgets/Hero";
import { Promotions } from "../widgets/promotions";
import { ScheduleTimeline, useScheduledTimeline } from "../widgets/ScheduleTimeline";
import { DrawScreen } from "../widgets/screenStates";
import { WinnersSection } from "../widgets/WinnersSection";
import { claimedWinnersOf } from "../winners";

/** For somebody who lost a scheduled draw, or didn't join it in time. */
export function UnableClaimScreen() {
  const { code } = useRouteParams<{ code?: string }>();
  return (
    <DrawScreen read={useGetLuckyDrawInfo(code)}>{(group) => <NoPrize group={group} />}</DrawScreen>
  );
}

function NoPrize({ group }: { group: LuckyDrawGroup }) {
  const timeline = useScheduledTimeline(group.status, group.startTime);
  return (
    <SafeArea className="bg-background" header={<NavigationHeader />}>
      <View className="gap-6 px-4 pb-6">
        <Hero illustration={<EmptyGift />} title="No prize this time!" />
        <Promotions />
        <WinnersSection title="Winners" data={claimedWinnersOf(group)} />
        <ScheduleTimeline {...timeline} />
      </View>
    </SafeArea>
  );
}
