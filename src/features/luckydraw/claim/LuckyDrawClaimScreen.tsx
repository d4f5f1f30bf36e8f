import { View } from "react-native";
import { SafeArea } from "@/ui/SafeArea";
import { useRouteParams } from "@/ui/useRouteParams";
import { useGetLuckyDrawInfo } from "../queries";
import { RulesHeader } from "../widgets/rulesSheet";
import { MessageScreen } from "../widgets/screenStates";
import { ClaimExpiredContent } from "./ClaimExpiredContent";
import { InstantView } from "./InstantView";
import { RedirectToOutcome } from "./RedirectToOutcome";
import { ScheduleView } from "./ScheduleView";
import { isScheduledType, useLuckyDrawClaimData } from "./useLuckyDrawClaimData";

/** Where every shared link to a draw lands. */
export function LuckyDrawClaimScreen() {
  const { code = "" } = useRouteParams<{ code?: string }>();
  const { data: group, isLoading, isFetched, refetch } = useGetLuckyDrawInfo(code);
  // After a failure, the content's own query reads again; unmounting it for that would loop.
  if (isLoading && !isFetched) return <MessageScreen text="Loading..." />;

  const isOver = group?.status !== "ACTIVE";
  if (isOver && group?.type === "SCHEDULED") {
    return <RedirectToOutcome to="/luckydraw/claim/winners" code={code} />;
  }
  return (
    <SafeArea className="bg-background" header={<RulesHeader />} onRefresh={() => refetch()}>
      <View className="gap-6 px-4 pb-6">
        {isOver ? (
          <ClaimExpiredContent shareCode={code} />
        ) : (
          <ClaimActiveContent shareCode={code} />
        )}
      </View>
    </SafeArea>
  );
}

function ClaimActiveContent({ shareCode }: { shareCode: string }) {
  const { data } = useLuckyDrawClaimData({ shareCode });
  if (!data) return null;
  return isScheduledType(data) ? <ScheduleView data={data} /> : <InstantView data={data} />;
}
