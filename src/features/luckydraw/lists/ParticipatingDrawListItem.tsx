import { View } from "react-native";
import { shownUsername } from "@/core/text";
import { GradientCountdown } from "@/ui/GradientCountdown";
import { IcKidBoy } from "@/ui/icons/icKidBoy";
import type { JoinedLuckyDraw, LuckyDrawGroupStatus } from "../model";
import { Chip } from "../widgets/badges";
import { DrawRow, RowAction, type DrawCount } from "./DrawRow";
import type { ParticipatingFilter } from "./filters";
import { useParticipatingCountdown } from "./useParticipatingCountdown";

interface ParticipatingDrawListItemProps {
  item: JoinedLuckyDraw;
  filter: ParticipatingFilter;
  onPress: () => void;
}

/** A draw that the user has joined. */
export function ParticipatingDrawListItem({
  item: { group, claimStatus },
  filter,
  onPress,
}: ParticipatingDrawListItemProps) {
  const countdown = useParticipatingCountdown(group.startTime, group.status);
  const isClaimed = claimStatus === "CLAIMED";
  const showsAction =
    (filter === "upcoming" || filter === "all") &&
    (group.status === "ACTIVE" || isClaimed) &&
    !!group.startTime;

  const counts: DrawCount[] = [];
  if (group.type === "SCHEDULED") counts.push({ text: `${group.joinedCount ?? 0} joined` });
  if (!countdown) counts.push({ text: `${group.claimedLuckyDrawCount ?? 0} claimed` });

  return (
    <DrawRow
      group={group}
      title={`@${shownUsername(group.creatorUsername) || "Anonymous"}'s`}
      badge={<StatusChip status={group.status} isUpcoming={countdown !== null} />}
      tileIcon={IcKidBoy}
      counts={counts}
      onPress={onPress}
    >
      {countdown && <GradientCountdown {...countdown} className="-ml-2 pb-0" />}
      {!countdown && showsAction && (
        <View className="pt-1">
          <RowAction label={isClaimed ? "Claimed" : "Draw now"} />
        </View>
      )}
    </DrawRow>
  );
}

function StatusChip({ status, isUpcoming }: { status: LuckyDrawGroupStatus; isUpcoming: boolean }) {
  if (isUpcoming) return <Chip tone="blue" label="Upcoming" />;
  if (status === "COMPLETED") return <Chip tone="red" label="Completed" />;
  if (status === "CANCEL") return <Chip tone="red" label="Closed" />;
  return <Chip tone="live" label="Active" />;
}
