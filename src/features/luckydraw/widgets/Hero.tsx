import { type ReactNode } from "react";
import { View } from "react-native";
import { ThemedText } from "@/ui/ThemedText";
import type { PrizeDisplay } from "../prize";

interface HeroProps {
  illustration: ReactNode;
  title: string;
  /** A small button after the title. */
  titleAction?: ReactNode;
  children?: ReactNode;
}

/** The top of a lucky-draw screen: a drawing, a heading, and what belongs directly under them. */
export function Hero({ illustration, title, titleAction, children }: HeroProps) {
  return (
    <View className="items-center gap-4">
      {illustration}
      <View className="max-w-full flex-row items-center">
        <ThemedText
          role="heading"
          type="Heading/SM/Semi-bold"
          className="min-w-0 shrink text-center text-neutral-900"
        >
          {title}
        </ThemedText>
        {titleAction}
      </View>
      {children}
    </View>
  );
}

/** Amounts get smaller as they get longer, so that they fit a narrow phone uncut. */
export function BigAmount({ text }: { text: string }) {
  const type =
    text.length <= 9
      ? "Display/MD/Semi-bold"
      : text.length <= 12
        ? "Heading/LG/Semi-bold"
        : "Heading/MD/Semi-bold";
  return (
    <ThemedText type={type} maxFontSizeMultiplier={1.2} className="text-center text-neutral-900">
      {text}
    </ThemedText>
  );
}

export const Caption = ({ children }: { children: ReactNode }) => (
  <ThemedText type="Body/SM/Regular" className="text-center leading-5 text-neutral-600">
    {children}
  </ThemedText>
);

/** Dollars for a stablecoin; otherwise the token amount with its worth below. "--" without a prize or its token. */
export function PrizePool({ label, prize }: { label: string; prize: PrizeDisplay | null }) {
  const inTokens = prize && !prize.isStablecoin && prize.tokenSymbol !== "";
  return (
    <View className="items-center">
      <Caption>{label}</Caption>
      <BigAmount text={inTokens ? prize.amountWithSymbol : (prize?.formattedUsdValue ?? "--")} />
      {inTokens && <Caption>≈ {prize.formattedUsdValue}</Caption>}
    </View>
  );
}
