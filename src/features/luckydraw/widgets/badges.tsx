import { View } from "react-native";
import { cn } from "@/core/classNames";
import { round } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { Badge } from "@/ui/Badge";
import { type IconComponent } from "@/ui/icons/icon";
import { TimeClock } from "@/ui/icons/timeClock";
import { ThemedText } from "@/ui/ThemedText";
import type { DrawBadgeStatus } from "../drawStatus";
import type { LuckyDrawGroupStatus } from "../model";

const tones = {
  /** A green dot before a plain text. */
  live: { ground: "bg-transparent px-0", ink: "text-neutral-900" },
  outline: { ground: "border border-neutral-300 bg-transparent", ink: "text-neutral-900" },
  grey: { ground: "bg-neutral-200", ink: "text-neutral-700" },
  blue: { ground: "bg-info-100", ink: "text-info-700" },
  green: { ground: "bg-success-100", ink: "text-success-700" },
  red: { ground: "bg-error-100", ink: "text-error-700" },
};

export type ChipTone = keyof typeof tones;

interface ChipProps {
  tone: ChipTone;
  label: string;
  icon?: IconComponent;
}

export function Chip({ tone, label, icon: Icon }: ChipProps) {
  const { ground, ink } = tones[tone];
  return (
    <Badge className={cn("min-h-7 gap-1.5 px-3", ground)}>
      {tone === "live" && <View className="size-2 rounded-full bg-success-500" />}
      {Icon && <Icon className={cn("size-4", ink)} />}
      <ThemedText type="Body/XSM/Semi-bold" className={cn("shrink", ink)}>
        {label}
      </ThemedText>
    </Badge>
  );
}

const statusTones: Record<DrawBadgeStatus, ChipTone> = {
  draft: "grey",
  active: "live",
  openToJoin: "blue",
  closed: "red",
  cancelled: "red",
};

export function DrawStatusChip({ status }: { status: DrawBadgeStatus }) {
  const { t } = useTranslation();
  return <Chip tone={statusTones[status]} label={t(`luckyDraw.status.${status}`)} />;
}

interface RaffleStatusBadgeProps {
  status: LuckyDrawGroupStatus;
  daysLeft: number;
  /** In dollars. */
  claimedAmount?: number;
  isBadge?: boolean;
}

export function RaffleStatusBadge({
  status,
  daysLeft,
  claimedAmount,
  isBadge = true,
}: RaffleStatusBadgeProps) {
  const { t } = useTranslation();
  if (status === "ACTIVE" && isBadge) {
    return (
      <Chip tone="outline" icon={TimeClock} label={t("common.daysLeft", { count: daysLeft })} />
    );
  }
  if (status === "ACTIVE") {
    return (
      <View className="flex-row items-center gap-2">
        <Chip tone="live" label={t("othersLuckyDraw.activeStatusTitle")} />
        <Chip tone="grey" icon={TimeClock} label={`${daysLeft} days`} />
      </View>
    );
  }
  if (status === "COMPLETED") {
    return <Chip tone="green" label={t("othersLuckyDraw.completeStatusTitle")} />;
  }
  if (status === "CANCEL")
    return <Chip tone="red" label={t("othersLuckyDraw.expireStatusTitle")} />;
  if (!claimedAmount) return null;
  return <Chip tone="grey" label={`Claimed total · $${round(claimedAmount)}`} />;
}
