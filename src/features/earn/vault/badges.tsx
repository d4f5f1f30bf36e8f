import { useState } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { div } from "@/i18n/decimal";
import { Star1 } from "@/ui/icons/star1";
import { TimeClock } from "@/ui/icons/timeClock";
import { ThemedText } from "@/ui/ThemedText";
import { useCountdown } from "@/ui/useCountdown";
import { AnimatedGradient } from "./AnimatedGradient";

export const HOUR = 3_600_000;

/** 2500 points give "2.5", for texts such as "2.5k pts". */
export const inThousands = (points: number) => div(points, 1000);

type TimeLeft = Record<"hours" | "minutes" | "seconds", string>;

interface CountdownProps {
  /** Counted from the moment the widget first shows. Nothing happens at zero. */
  span?: number | undefined;
  format?: ((left: TimeLeft) => string) | undefined;
}

const inEnglish = ({ hours, minutes, seconds }: TimeLeft) => `${hours}h ${minutes}m ${seconds}s`;

/** A component of its own, so that only this text renders every second. */
function Countdown({
  span = 48 * HOUR,
  format = inEnglish,
  color,
}: CountdownProps & { color: string }) {
  const [end] = useState(() => Date.now() + span);
  const { formatted } = useCountdown(end);
  return (
    <>
      <TimeClock className={cn("size-3", color)} />
      <ThemedText
        role="timer"
        type="Body/XSM/Semi-bold"
        className={color}
        style={{ fontVariant: ["tabular-nums"] }}
      >
        {format(formatted)}
      </ThemedText>
    </>
  );
}

const colors = ["#8338EC", "#FF006E"] as const;
const pill = { flexDirection: "row", gap: 4, paddingHorizontal: 8, paddingVertical: 4 } as const;

export function CountdownPill(props: CountdownProps) {
  return (
    <AnimatedGradient colors={colors} contentStyle={pill}>
      <Countdown {...props} color="text-white" />
    </AnimatedGradient>
  );
}

export function GreyCountdownPill() {
  return (
    <View className="items-center self-start rounded-full bg-neutral-200" style={pill}>
      <Countdown color="text-neutral-700" />
    </View>
  );
}

export function CompletedPill({ label }: { label: string }) {
  return (
    <View className="self-start rounded-full bg-success-100" style={pill}>
      <ThemedText type="Body/XSM/Semi-bold" className="text-success-700">
        {label}
      </ThemedText>
    </View>
  );
}

/** A reward in dollars, followed by the same in points. */
export function RewardRow({ usd, points }: { usd: string | number; points: string }) {
  return (
    <View className="flex-row items-center gap-2">
      <View className="items-center rounded-full border border-warning-500" style={pill}>
        <Star1 className="size-3 text-warning-500" />
        <ThemedText type="Body/XSM/Semi-bold" className="text-neutral-900">{`$${usd}`}</ThemedText>
      </View>
      <ThemedText type="Body/XSM/Regular" className="text-neutral-600">{`· ${points}`}</ThemedText>
    </View>
  );
}
