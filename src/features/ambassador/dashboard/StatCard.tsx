import { type ReactNode } from "react";
import { View } from "react-native";
import { Path, Svg } from "react-native-svg";
import { useTranslation } from "@/i18n/i18n";
import { ChevronRight } from "@/ui/icons/chevronRight";
import { InfoTip } from "@/ui/InfoTip";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";

const minHeights = { simple: 80, withDelta: 109, hero: 83 };

export interface StatCardProps {
  title: string;
  value: string;
  subLabel?: string;
  deltaPct?: number;
  hideDelta?: boolean;
  tooltipContent?: ReactNode;
  variant?: keyof typeof minHeights;
  onPress?: () => void;
}

export function StatCard({
  title,
  value,
  subLabel,
  deltaPct = 0,
  hideDelta = false,
  tooltipContent,
  variant = "simple",
  onPress,
}: StatCardProps) {
  const { t } = useTranslation();
  // Presses on the texts must reach the tile's button, which lies behind them.
  const passive = { pointerEvents: "none" } as const;
  return (
    <View
      className="grow gap-2 rounded-2xl bg-white p-3"
      style={{ minHeight: minHeights[variant] }}
    >
      {/* A sibling and not a wrapper, because screen readers can't reach a button inside a button. */}
      {onPress && (
        <Pressable
          role="button"
          aria-label={title}
          onPress={() => onPress()}
          className="absolute inset-0 rounded-2xl active:bg-neutral-200"
        />
      )}
      <View pointerEvents="box-none" className="flex-row items-start gap-1">
        <View {...passive} className="shrink">
          <ThemedText type="Body/XSM/Regular" className="leading-4 text-neutral-700">
            {title}
          </ThemedText>
        </View>
        {!!tooltipContent && (
          <InfoTip label={`${t("controls.moreInformation")}: ${title}`} content={tooltipContent} />
        )}
        {onPress && (
          <View {...passive} className="ml-auto">
            <ChevronRight className="size-4 text-neutral-600" />
          </View>
        )}
      </View>
      <View {...passive} className="gap-2">
        <View className="flex-row flex-wrap items-center justify-between gap-x-1">
          <ThemedText
            type={variant === "hero" ? "Heading/MD/Semi-bold" : "Heading/SM/Semi-bold"}
            className="text-neutral-900"
          >
            {value}
          </ThemedText>
          {!hideDelta && <PerformanceDelta percent={deltaPct} />}
        </View>
        {!!subLabel && (
          <ThemedText type="Body/XSM/Regular" className="text-neutral-600">
            {subLabel}
          </ThemedText>
        )}
      </View>
    </View>
  );
}

/** Two tiles of equal width. The half of a missing tile stays empty. */
export const TileRow = ({ left, right }: { left: ReactNode; right?: ReactNode }) => (
  <View className="flex-row gap-3">
    <View className="flex-1">{left}</View>
    <View className="flex-1">{right}</View>
  </View>
);

export const deltaColor = (percent: number) =>
  percent > 0 ? "text-success-700" : "text-error-700";
export const signedPercent = (percent: number) => `${percent > 0 ? "+" : ""}${percent}%`;

export function PerformanceDelta({ percent }: { percent: number }) {
  if (percent === 0) return null;
  return (
    <View accessible aria-label={signedPercent(percent)} className="flex-row items-center gap-1">
      <TriangleArrow isUp={percent > 0} />
      <ThemedText type="Body/XSM/Semi-bold" className={deltaColor(percent)}>
        {Math.abs(percent)}%
      </ThemedText>
    </View>
  );
}

const TriangleArrow = ({ isUp }: { isUp: boolean }) => (
  <Svg width={8} height={6} viewBox="0 0 8 6">
    <Path d={isUp ? "M4 0l4 6H0Z" : "M4 6l4-6H0Z"} fill={isUp ? "#34C759" : "#FF3B30"} />
  </Svg>
);
