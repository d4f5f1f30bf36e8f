import { type ReactNode } from "react";
import { View } from "react-native";
import { G, Rect, Svg } from "react-native-svg";
import { Coin } from "@/features/luckydraw/illustrations/shapes";
import { formatCurrency } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { Badge } from "@/ui/Badge";
import { PINK, YELLOW, Sparkle } from "@/ui/festiveArt";
import { Gradient } from "@/ui/Gradient";
import { GradientCountdown } from "@/ui/GradientCountdown";
import { ThemedText } from "@/ui/ThemedText";
import { useCountdown } from "@/ui/useCountdown";
import { useJoinedViaText } from "../infoSheet";
import type { ExclusiveCampaign } from "../model";
import { useExclusivePrizePool } from "../useExclusivePrizePool";
import { PrizeStrip } from "./PrizeStrip";

const LILACS = ["#A976EC", "#DCC6F9"] as const;

interface HeroProps {
  campaign: ExclusiveCampaign;
  isDrawn: boolean;
  referrerName: string | null;
}

export function ExclusiveDaverizuzDetailHero({ campaign, isDrawn, referrerName }: HeroProps) {
  const { t } = useTranslation("ambassador.exclusiveDraw");
  const { totalUsd, nonStableTooltipText, tiers } = useExclusivePrizePool(campaign.prizeTiers);
  const joinedVia = useJoinedViaText(referrerName);
  return (
    <View className="items-center gap-4 overflow-hidden rounded-2xl bg-neutral-900 px-2 py-5">
      <Backdrop />
      <Badge className="bg-white/15 px-3">
        <ThemedText type="Body/XSM/Semi-bold" className="text-white">
          {t("inviteOnly")}
        </ThemedText>
      </Badge>
      <View className="items-center">
        <Note>{t("reveal.totalPrizePool")}</Note>
        <ThemedText type="Display/MD/Semi-bold" maxFontSizeMultiplier={1.2} className="text-white">
          {totalUsd ? formatCurrency(totalUsd, { precision: 0 }) : "--"}
        </ThemedText>
        {nonStableTooltipText !== null && <Note>{nonStableTooltipText}</Note>}
      </View>
      <Note>{joinedVia}</Note>
      <PrizeStrip tiers={tiers} />
      {!isDrawn && <Countdown endAt={campaign.endAt} />}
      <Note>{t("biweeklyCadence")}</Note>
    </View>
  );
}

const Note = ({ children }: { children: ReactNode }) => (
  <ThemedText type="Body/SM/Regular" className="px-2 text-center leading-5 text-neutral-300">
    {children}
  </ThemedText>
);

function Countdown({ endAt }: { endAt: string }) {
  const { t } = useTranslation("ambassador.exclusiveDraw");
  const { days, hours, minutes, seconds, isComplete } = useCountdown(endAt);
  if (isComplete) return null;
  return (
    <View>
      <Note>{t("drawRevealIn")}</Note>
      <GradientCountdown
        {...{ days, hours, minutes, seconds }}
        size="lg"
        gradientColors={LILACS}
        labelClassName="text-white"
        separatorClassName="text-white"
        className="pb-0"
      />
    </View>
  );
}

const Backdrop = () => (
  <View aria-hidden pointerEvents="none" className="absolute inset-0">
    <Gradient
      colors={["rgba(131,56,236,0.45)", "rgba(0,0,0,0.3)"]}
      start={{ x: 0.5, y: 0 }}
      end={{ x: 0.5, y: 1 }}
      className="absolute inset-0"
    />
    <View className="flex-1 flex-row justify-between">
      <Ornaments />
      <Ornaments isMirrored />
    </View>
  </View>
);

/** Confetti in the upper corner and coins in the lower one. */
function Ornaments({ isMirrored = false }) {
  const transform = isMirrored ? "translate(72 0) scale(-1 1)" : "scale(1)";
  const at = (x: number) => (isMirrored ? 72 - x : x);
  return (
    <View className="justify-between">
      <Svg width={72} height={120}>
        <G transform={transform}>
          <Rect
            x={18}
            y={20}
            width={10}
            height={4}
            rx={1}
            transform="rotate(30 23 22)"
            fill={PINK}
          />
          <Rect
            x={50}
            y={44}
            width={9}
            height={4}
            rx={1}
            transform="rotate(-40 54 46)"
            fill={YELLOW}
          />
          <Rect
            x={34}
            y={104}
            width={9}
            height={4}
            rx={1}
            transform="rotate(65 38 106)"
            fill={PINK}
          />
          <Sparkle x={22} y={70} r={7} fill={LILACS[1]} />
        </G>
      </Svg>
      <Svg width={72} height={52}>
        <Coin x={at(8)} y={24} r={13} tilt={-20} />
        <Coin x={at(46)} y={46} r={12} tilt={25} />
        <Coin x={at(20)} y={44} r={17} tilt={8} />
      </Svg>
    </View>
  );
}
