import { Fragment, useId } from "react";
import { View } from "react-native";
import { Defs, LinearGradient, Stop, Svg, Text as SvgText } from "react-native-svg";
import { cn } from "@/core/classNames";
import { twoDigits } from "@/i18n/duration";
import { useTranslation } from "@/i18n/i18n";
import { ThemedText, type ThemedTextType } from "./ThemedText";

/** The digits' colours, from top to bottom. */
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

/** Shows days, hours, minutes and seconds. It has no timer: pass the values of `useCountdown`. */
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
  const metrics = sizes[size];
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
              type={metrics.separator}
              style={{ lineHeight: metrics.separatorHeight }}
              className={cn("text-neutral-600", separatorClassName)}
            >
              :
            </ThemedText>
          )}
          <View className="items-center" style={{ gap: metrics.gap, minWidth: metrics.width }}>
            <GradientNumber value={value} metrics={metrics} colors={gradientColors} />
            <ThemedText
              type={metrics.label}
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
  metrics: Size;
  colors: GradientColors;
}

function GradientNumber({ value, metrics, colors: [top, bottom] }: GradientNumberProps) {
  // In the browser, SVG ids are global to the page, so each gradient needs its own.
  const gradient = useId();
  const digits = [...twoDigits(value)];
  // Every digit gets the width of the font's widest one, so that none shifts when another changes.
  const step = 0.666 * metrics.fontSize;
  const width = Math.max(metrics.width, digits.length * step + 4);
  return (
    <Svg width={width} height={metrics.height}>
      <Defs>
        <LinearGradient
          id={gradient}
          gradientUnits="userSpaceOnUse"
          x1={0}
          y1={0}
          x2={0}
          y2={metrics.height}
        >
          <Stop offset={0} stopColor={top} />
          <Stop offset={1} stopColor={bottom} />
        </LinearGradient>
      </Defs>
      {digits.map((digit, place) => (
        <SvgText
          key={place}
          fill={`url(#${gradient})`}
          fontFamily="Inter_600SemiBold"
          fontSize={metrics.fontSize}
          textAnchor="middle"
          x={width / 2 + (place - (digits.length - 1) / 2) * step}
          y={metrics.baseline}
        >
          {digit}
        </SvgText>
      ))}
    </Svg>
  );
}
