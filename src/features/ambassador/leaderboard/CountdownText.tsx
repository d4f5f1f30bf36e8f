import { Fragment, useEffect, useState } from "react";
import { View } from "react-native";
import { twoDigits } from "@/i18n/duration";
import { ThemedText } from "@/ui/ThemedText";
import { CONTEST_END, formatLeaderboardCountdown, hasContestEnded } from "./rules";

export const MetricText = ({ value }: { value: string | number }) => (
  <ThemedText
    type="Heading/SM/Semi-bold"
    style={{ fontVariant: ["tabular-nums"] }}
    className="text-warning-500"
  >
    {value}
  </ThemedText>
);

/** It keeps its own clock, so that a tick redraws nothing else before the contest has ended. */
export function CountdownText({ onEnd }: { onEnd: () => void }) {
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    const timer = setInterval(() => {
      setNow(Date.now());
      if (hasContestEnded()) onEnd();
    }, 1000);
    return () => clearInterval(timer);
  }, [onEnd]);

  const left = formatLeaderboardCountdown(now, Date.parse(CONTEST_END));
  const all = Object.entries({
    Day: left.days,
    Hr: left.hours,
    Min: left.minutes,
    Sec: left.seconds,
  });
  const units = left.days > 0 ? all.slice(0, 3) : all.slice(1);
  return (
    <View
      accessible
      role="timer"
      aria-label={units.map(([label, value]) => `${value} ${label}`).join(" ")}
      className="flex-row gap-1"
    >
      {units.map(([label, value], place) => (
        <Fragment key={label}>
          {place > 0 && <CountdownSeparator />}
          <CountdownUnit value={value} label={label} />
        </Fragment>
      ))}
    </View>
  );
}

const CountdownSeparator = () => <MetricText value=":" />;

const CountdownUnit = ({ value, label }: { value: number; label: string }) => (
  <View className="min-w-8 items-center">
    <MetricText value={twoDigits(value)} />
    <ThemedText type="Body/XSM/Regular" className="text-neutral-400">
      {label}
    </ThemedText>
  </View>
);
