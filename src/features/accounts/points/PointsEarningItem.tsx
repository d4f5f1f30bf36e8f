import type { PointsEarning } from "@/core/points";
import { IcGift } from "@/ui/icons/icGift";
import { EntryRow } from "../history/EntryRow";

export function PointsEarningItem({ earning }: { earning: PointsEarning }) {
  return (
    <EntryRow
      icon={IcGift}
      largeIcon
      title={earning.campaign?.name ?? ""}
      time={earning.createdAt}
      amount={`+${earning.earnedPoint} pts`}
      isIncoming
    />
  );
}
