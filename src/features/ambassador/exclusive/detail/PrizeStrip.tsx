import { useState } from "react";
import { ScrollView, View } from "react-native";
import { cn } from "@/core/classNames";
import { formatCurrency } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { Badge } from "@/ui/Badge";
import { Gradient } from "@/ui/Gradient";
import { IcInfo } from "@/ui/icons/icInfo";
import { IcUser } from "@/ui/icons/icUser";
import { ThemedText } from "@/ui/ThemedText";
import { EntriesTicket, Treasure } from "../../widgets/illustrations";
import { InfoTip } from "../../widgets/InfoTip";
import type { ResolvedPrizeTier, TokenTier } from "../prizePool";

const GROUND = "rgba(52,58,64,1)";
const CLEAR = "rgba(52,58,64,0)";
const EDGE_TOLERANCE = 4;

/** The prize tiers side by side. An edge fades where there is more to scroll to. */
export function PrizeStrip({ tiers }: { tiers: ResolvedPrizeTier[] }) {
  const [width, setWidth] = useState(0);
  const [contentWidth, setContentWidth] = useState(0);
  const [edges, setEdges] = useState({ isAtStart: true, isAtEnd: false });
  if (tiers.length === 0) return null;

  function onScroll(offset: number) {
    const isAtStart = offset <= EDGE_TOLERANCE;
    const isAtEnd = offset + width >= contentWidth - EDGE_TOLERANCE;
    if (isAtStart !== edges.isAtStart || isAtEnd !== edges.isAtEnd)
      setEdges({ isAtStart, isAtEnd });
  }

  return (
    <View className="self-stretch overflow-hidden rounded-2xl" style={{ backgroundColor: GROUND }}>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={16}
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        onContentSizeChange={setContentWidth}
        onScroll={({ nativeEvent }) => onScroll(nativeEvent.contentOffset.x)}
        contentContainerStyle={{ flexGrow: 1, justifyContent: "center", paddingVertical: 12 }}
      >
        {[...tiers]
          .sort((a, b) => a.rankIndex - b.rankIndex)
          .map((prize) => (
            <PrizeTierCell key={prize.id} prize={prize} />
          ))}
      </ScrollView>
      {!edges.isAtStart && <Fade side="left" />}
      {width > 0 && contentWidth > width && !edges.isAtEnd && <Fade side="right" />}
    </View>
  );
}

const Fade = ({ side }: { side: "left" | "right" }) => (
  <Gradient
    pointerEvents="none"
    colors={side === "left" ? [GROUND, CLEAR] : [CLEAR, GROUND]}
    className={cn("absolute inset-y-0 w-6", side === "left" ? "left-0" : "right-0")}
  />
);

const inTokens = (prize: TokenTier) => `${prize.formattedTokenAmount} ${prize.displaySymbol}`;

function PrizeTierCell({ prize }: { prize: ResolvedPrizeTier }) {
  const { t } = useTranslation("ambassador.exclusiveDraw");
  let amount = "—-";
  if (prize.kind === "entries") amount = t("entriesAwardAmount", { count: prize.entriesAward });
  if (prize.kind === "token") {
    const usd = prize.perWinnerUsd;
    amount = usd === null ? inTokens(prize) : formatCurrency(usd, { precision: 0 });
  }

  return (
    <View className="min-w-20 max-w-[110px] grow items-center gap-1 px-1">
      {prize.kind === "entries" ? <EntriesTicket /> : <Treasure size={48} />}
      <ThemedText type="Body/XSM/Regular" numberOfLines={1} className="text-neutral-300">
        {prize.name}
      </ThemedText>
      <ThemedText
        type="Heading/XSM/Semi-bold"
        numberOfLines={1}
        adjustsFontSizeToFit
        minimumFontScale={0.6}
        className="text-white"
      >
        {amount}
      </ThemedText>
      {prize.kind === "token" && !prize.isStable && prize.perWinnerUsd !== null && (
        <InfoTip label={prize.displaySymbol} content={inTokens(prize)} maxWidth={200}>
          <View className="flex-row items-center gap-1">
            <ThemedText type="Body/XSM/Regular" className="text-neutral-300">
              {prize.displaySymbol}
            </ThemedText>
            <IcInfo className="size-3.5 text-neutral-300" />
          </View>
        </InfoTip>
      )}
      <Badge className="mt-auto py-0.5">
        <IcUser className="size-3 text-white" />
        <ThemedText type="Body/XSM/Semi-bold" className="text-white">
          {prize.winners ?? "∞"}
        </ThemedText>
      </Badge>
    </View>
  );
}
