import { useState } from "react";
import { ScrollView, View } from "react-native";
import { cn } from "@/core/classNames";
import { Gradient } from "@/ui/Gradient";
import { IcInfo } from "@/ui/icons/icInfo";
import { IcUser } from "@/ui/icons/icUser";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { Tooltip, TooltipContent, TooltipTrigger } from "@/ui/Tooltip";
import { medalOf } from "../widgets/medals";

export interface PrizeColumn {
  rankIndex: number;
  name: string;
  amount: string;
  winners: number;
  /** Set when `amount` is the dollar value of a token. */
  tokenSymbol: string | null;
  tokenAmount: string | null;
}

export const goldCardShadow = { boxShadow: "0 10px 18px rgba(0, 0, 0, 0.4)" };

const opaque = "rgba(52,58,64,1)";
const clear = "rgba(52,58,64,0)";
/** An edge fades once more than this many points are hidden behind it. */
const FADE_THRESHOLD = 4;

export function PrizeStrip({ prizes, isGrand }: { prizes: PrizeColumn[]; isGrand: boolean }) {
  const [offset, setOffset] = useState(0);
  const [width, setWidth] = useState(0);
  const [contentWidth, setContentWidth] = useState(0);

  return (
    <View
      className={cn(
        "self-stretch rounded-2xl bg-neutral-800",
        isGrand && "border border-play-gold",
      )}
      style={isGrand && goldCardShadow}
    >
      <View className="overflow-hidden rounded-2xl">
        <ScrollView
          horizontal
          showsHorizontalScrollIndicator={false}
          scrollEventThrottle={16}
          onScroll={({ nativeEvent }) => setOffset(nativeEvent.contentOffset.x)}
          onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
          onContentSizeChange={setContentWidth}
          contentContainerClassName="grow justify-evenly px-2 py-3"
        >
          {prizes.map((prize, index) => (
            <Column key={index} {...prize} />
          ))}
        </ScrollView>
        {offset > FADE_THRESHOLD && (
          <Gradient
            colors={[opaque, clear]}
            pointerEvents="none"
            className="absolute inset-y-0 left-0 w-6"
          />
        )}
        {width > 0 && contentWidth - width - offset > FADE_THRESHOLD && (
          <Gradient
            colors={[clear, opaque]}
            pointerEvents="none"
            className="absolute inset-y-0 right-0 w-6"
          />
        )}
      </View>
    </View>
  );
}

function Column({ rankIndex, name, amount, winners, tokenSymbol, tokenAmount }: PrizeColumn) {
  return (
    <View className="min-w-20 max-w-[110px] items-center gap-1 px-2">
      <ThemedText aria-hidden style={{ fontSize: 22 }}>
        {medalOf(rankIndex)}
      </ThemedText>
      <ThemedText type="Body/XSM/Regular" numberOfLines={1} className="max-w-full text-neutral-300">
        {name}
      </ThemedText>
      <View className="grow items-center justify-center">
        <ThemedText
          type={tokenSymbol ? "Body/SM/Semi-bold" : "Heading/XSM/Semi-bold"}
          numberOfLines={1}
          adjustsFontSizeToFit
          minimumFontScale={0.6}
          className="text-white"
        >
          {amount}
        </ThemedText>
        {tokenSymbol !== null && (
          <Tooltip>
            <TooltipTrigger hitSlop={14} className="flex-row items-center gap-1">
              <ThemedText type="Body/XSM/Regular" className="text-neutral-300">
                {tokenSymbol}
              </ThemedText>
              <IcInfo className="size-3 text-neutral-300" />
            </TooltipTrigger>
            <TooltipContent side="bottom" closeOnPress className="max-w-[200px]">
              <Text>{tokenAmount}</Text>
            </TooltipContent>
          </Tooltip>
        )}
      </View>
      <View className="flex-row items-center gap-1 rounded-full bg-neutral-700 px-2 py-0.5">
        <IcUser className="size-3 text-neutral-100" />
        <ThemedText type="Body/XSM/Semi-bold" className="text-neutral-100">
          {winners}
        </ThemedText>
      </View>
    </View>
  );
}
