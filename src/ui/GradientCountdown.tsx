import { Fragment, useId } from "react";
import { View } from "react-native";
import { Defs, LinearGradient, Stop, Svg, Text as Drawn } from "react-native-svg";
import { cn } from "@/core/classNames";
import { useTranslation } from "@/i18n/i18n";
import { ThemedText, type ThemedTextType } from "./ThemedText";
import { twoDigits } from "./useCountdown";

/** From the numbers' top to their foot. */
type GradientColors = readonly [string, string];

export const COUNTDOWN_GRADIENTS = {
  LUCKY_DRAW: ["#ff006e", "#8338ec"],
  JACKPOT: ["#ff006e", "#8338ec"],
} as const satisfies Record<string, GradientColors>;

interface Size {
  width: number;
  height: number;
  fontSize: number;
  baseline: number;
  label: ThemedTextType;
  separator: ThemedTextType;
  separatorHeight: number;
  gap: number;
}

const sizes = {
  sm: {
    width: 22,
    height: 14,
    fontSize: 12,
    baseline: 12,
    label: "Body/XSM/Regular",
    separator: "Body/SM/Semi-bold",
    separatorHeight: 15,
    gap: 0,
  },
  md: {
    width: 40,
    height: 17,
    fontSize: 16,
    baseline: 14,
    label: "Body/XSM/Regular",
    separator: "Body/SM/Semi-bold",
    separatorHeight: 16.8,
    gap: 4,
  },
  lg: {
    width: 60,
    height: 24,
    fontSize: 22,
    baseline: 22,
    label: "Body/SM/Regular",
    separator: "Heading/SM/Semi-bold",
    separatorHeight: 26,
    gap: 8,
  },
} satisfies Record<string, Size>;

type Unit = "days" | "hours" | "minutes" | "seconds";

interface GradientCountdownProps extends Record<Unit, number> {
  size?: keyof typeof sizes | undefined;
  gradientColors?: GradientColors | undefined;
  labels?: Partial<Record<Unit, string>> | undefined;
  labelClassName?: string | undefined;
  separatorClassName?: string | undefined;
  className?: string | undefined;
}

/** Four numbers over their units. It keeps no time: the numbers come from `useCountdown` or the caller's own count. */
export function GradientCountdown({
  days,
  hours,
  minutes,
  seconds,
  size = "md",
  gradientColors = COUNTDOWN_GRADIENTS.LUCKY_DRAW,
  labels = {},
  labelClassName,
  separatorClassName,
  className,
}: GradientCountdownProps) {
  const { t } = useTranslation();
  const look = sizes[size];
  const units = [
    { value: days, label: labels.days ?? t("common.days") },
    { value: hours, label: labels.hours ?? t("common.hrs") },
    { value: minutes, label: labels.minutes ?? t("common.min") },
    { value: seconds, label: labels.seconds ?? t("common.secs") },
  ];
  return (
    <View
      accessible
      role="timer"
      aria-label={units.map(({ value, label }) => `${value} ${label}`).join(" ")}
      className={cn("flex-row justify-center py-2", className)}
    >
      {units.map(({ value, label }, place) => (
        <Fragment key={place}>
          {place > 0 && (
            <ThemedText
              type={look.separator}
              style={{ lineHeight: look.separatorHeight }}
              className={cn("text-neutral-600", separatorClassName)}
            >
              :
            </ThemedText>
          )}
          <View className="items-center" style={{ gap: look.gap, minWidth: look.width }}>
            <GradientNumber value={value} look={look} colors={gradientColors} />
            <ThemedText
              type={look.label}
              className={cn("text-center text-neutral-600", labelClassName)}
            >
              {label}
            </ThemedText>
          </View>
        </Fragment>
      ))}
    </View>
  );
}

interface GradientNumberProps {
  value: number;
  look: Size;
  colors: GradientColors;
}

function GradientNumber({ value, look, colors: [top, foot] }: GradientNumberProps) {
  // In the browser all drawings of a page share their names.
  const gradient = useId();
  const digits = [...twoDigits(value)];
  // As wide as the font's widest digit: every digit has a place of its own, and none moves when another changes.
  const step = 0.666 * look.fontSize;
  const width = Math.max(look.width, digits.length * step + 4);
  return (
    <Svg width={width} height={look.height}>
      <Defs>
        <LinearGradient
          id={gradient}
          gradientUnits="userSpaceOnUse"
          x1={0}
          y1={0}
          x2={0}
          y2={look.height}
        >
          <Stop offset={0} stopColor={top} />
          <Stop offset={1} stopColor={foot} />
        </LinearGradient>
      </Defs>
      {digits.map((digit, place) => (
        <Drawn
          key={place}
          fill={`url(#${gradient})`}
          fontFamily="Inter_600SemiBold"
          fontSize={look.fontSize}
          textAnchor="middle"
          x={width / 2 + (place - (digits.length - 1) / 2) * step}
          y={look.baseline}
        >
          {digit}
        </Drawn>
      ))}
    </Svg>
  );
}
