import { formatCustom } from "@/i18n/dates";
import { useTranslation } from "@/i18n/i18n";
import { IcGift } from "@/ui/icons/icGift";
import { Tickets } from "@/ui/icons/tickets";
import { TimeClock } from "@/ui/icons/timeClock";
import { Users } from "@/ui/icons/users";
import { getDrawBadgeStatus } from "../drawStatus";
import type { LuckyDrawGroup } from "../model";
import { DrawStatusChip } from "../widgets/badges";
import { Detail, DrawRow } from "./DrawRow";

/** One of the user's own draws. */
export function LuckyDrawListItem({
  item,
  onPress,
}: {
  item: LuckyDrawGroup;
  onPress: () => void;
}) {
  const { t } = useTranslation("luckyDraw");
  const isScheduled = item.type === "SCHEDULED";
  const status = getDrawBadgeStatus(item.type, item.status, item.startTime);
  const split = item.splitType ?? "EQUAL";
  // The backend may know ways to split that this version has no words for.
  const isKnownSplit = split === "EQUAL" || split === "RANDOM";
  const time = isScheduled ? item.startTime : item.createdAt;

  const joined = { icon: Users, text: t("listItem.joined", { count: item.joinedCount ?? 0 }) };
  const drawn = { icon: Tickets, text: t("listItem.drawn", { count: item.drawnCount ?? 0 }) };
  const winners = {
    icon: IcGift,
    text: t("listItem.winners", { count: item.claimedLuckyDrawCount ?? 0 }),
  };
  const scheduledCounts = status === "openToJoin" ? [joined] : [joined, drawn, winners];

  return (
    <DrawRow
      group={item}
      title={t(isScheduled ? "listItem.scheduledDraw" : "listItem.instantDraw")}
      titleIcon={isScheduled ? TimeClock : undefined}
      badge={<DrawStatusChip status={status} />}
      tileIcon={Tickets}
      counts={isScheduled ? scheduledCounts : [winners]}
      onPress={onPress}
    >
      {isKnownSplit && <Detail>{t(`splitType.${split}`)}</Detail>}
      {!!time && <Detail>{formatCustom(time, "dd MMM yyyy, HH:mm")}</Detail>}
    </DrawRow>
  );
}
