import { View } from "react-native";
import { cn } from "@/core/classNames";
import { IcInfo } from "@/ui/icons/icInfo";
import { InfoTip } from "@/ui/InfoTip";
import { ThemedText } from "@/ui/ThemedText";
import { Caption, limitedScale, useIsNarrow } from "./CardFrame";

interface PrizeBlockProps {
  label: string;
  amount: string;
  symbol?: string | null;
  /** The pool in tokens, when the amount is its worth in dollars. */
  tooltip: string | null;
  expanded: boolean;
  onDark?: boolean;
  className?: string;
}

export function PrizeBlock({
  label,
  amount,
  symbol,
  tooltip,
  expanded,
  onDark = false,
  className,
}: PrizeBlockProps) {
  const colour = onDark ? "text-white" : "text-neutral-900";
  // The browser ignores `adjustsFontSizeToFit`, so a long figure starts at the smallest size.
  const isLong = amount.length + (symbol?.length ?? 0) > (useIsNarrow() ? 7 : 9);
  const size = expanded ? 36 : 21;
  return (
    <View className={cn("max-w-full", className)}>
      <Caption onDark={onDark}>{label}</Caption>
      <View className="max-w-full flex-row items-center gap-1">
        <ThemedText
          {...limitedScale}
          type="Heading/SM/Semi-bold"
          numberOfLines={1}
          adjustsFontSizeToFit
          minimumFontScale={0.7}
          className={cn("shrink", colour)}
          style={{ fontSize: isLong ? 0.7 * size : size, lineHeight: 1.2 * size }}
        >
          {amount}
        </ThemedText>
        {!!symbol && (
          <ThemedText
            {...limitedScale}
            type={expanded ? "Body/MD/Semi-bold" : "Body/XSM/Semi-bold"}
            className={colour}
          >
            {symbol}
          </ThemedText>
        )}
        {!!tooltip && (
          <InfoTip label={label} content={tooltip} maxWidth={200}>
            <IcInfo className={cn("size-4", onDark ? "text-neutral-400" : "text-neutral-600")} />
          </InfoTip>
        )}
      </View>
    </View>
  );
}
