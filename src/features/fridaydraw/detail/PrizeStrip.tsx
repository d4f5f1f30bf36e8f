import { View } from "react-native";
import { cn } from "@/core/classNames";
import { IcInfo } from "@/ui/icons/icInfo";
import { IcUser } from "@/ui/icons/icUser";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { Tooltip, TooltipContent, TooltipTrigger } from "@/ui/Tooltip";
import { medalOf } from "../widgets/medals";
import { FadingStrip } from "./FadingStrip";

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

export function PrizeStrip({ prizes, isGrand }: { prizes: PrizeColumn[]; isGrand: boolean }) {
  return (
    <View
      className={cn(
        "self-stretch rounded-2xl bg-neutral-800",
        isGrand && "border border-play-gold",
      )}
      style={isGrand && goldCardShadow}
    >
      <FadingStrip contentClassName="justify-evenly px-1">
        {prizes.map((prize, index) => (
          <Column key={index} {...prize} />
        ))}
      </FadingStrip>
    </View>
  );
}

function Column({ rankIndex, name, amount, winners, tokenSymbol, tokenAmount }: PrizeColumn) {
  return (
    <View className="min-w-[70px] max-w-[110px] items-center gap-1 px-1">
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
