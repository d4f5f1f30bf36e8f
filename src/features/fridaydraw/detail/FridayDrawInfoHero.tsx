import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { getTokenIcon } from "@/i18n/tokens";
import { GradientCountdown } from "@/ui/GradientCountdown";
import { Check } from "@/ui/icons/check";
import { Image } from "@/ui/Image";
import { ThemedText } from "@/ui/ThemedText";
import { useFridayDrawCountdown } from "../time/useFridayDrawCountdown";
import { GoldGradientText } from "./GoldGradientText";
import { CornerCoins, GOLD, GrandBackground } from "./heroArt";
import { goldCardShadow, PrizeStrip, type PrizeColumn } from "./PrizeStrip";

export interface GrandPrizeWinner {
  username: string;
  amountDisplay: string;
  tokenSymbol?: string | undefined;
}

interface FridayDrawInfoHeroProps {
  hasJoined: boolean;
  isDrawPhase?: boolean;
  isExpired?: boolean;
  variant?: "default" | "grand";
  prizePool: string;
  prizePoolToken: string | null;
  prizes: PrizeColumn[];
  drawTime: Date | string;
  grandPrizeWinner?: GrandPrizeWinner | null;
}

/** The gold lettering is one line; a longer pool, such as a list of tokens, wraps as plain text. */
const MAX_GOLD_LENGTH = 12;

export function FridayDrawInfoHero({
  hasJoined,
  isDrawPhase = false,
  isExpired = false,
  variant = "default",
  prizePool,
  prizePoolToken,
  prizes,
  drawTime,
  grandPrizeWinner,
}: FridayDrawInfoHeroProps) {
  const { t } = useTranslation("fridayDraw.hero");
  const isGrand = variant === "grand";
  const isLong = prizePool.length > MAX_GOLD_LENGTH;
  return (
    <View className="items-center gap-4 overflow-hidden rounded-3xl bg-neutral-900 px-4 py-6">
      {isGrand ? <GrandBackground /> : <CornerCoins />}
      {hasJoined && (
        <View className="flex-row items-center gap-1 rounded-full bg-success-100 px-3 py-1">
          <Check className="size-4 text-success-700" />
          <ThemedText type="Body/XSM/Semi-bold" className="text-success-700">
            {t("joined")}
          </ThemedText>
        </View>
      )}
      <View className="items-center gap-1">
        <Label text={t(isGrand ? "totalDrawPrize" : "totalPrizePool")} />
        {isGrand && !isLong ? (
          <GoldGradientText>{prizePool}</GoldGradientText>
        ) : (
          <ThemedText
            type={isLong ? "Heading/MD/Semi-bold" : "Heading/LG/Semi-bold"}
            className={isGrand ? "text-center text-play-gold" : "text-center text-white"}
          >
            {prizePool}
          </ThemedText>
        )}
        {prizePoolToken !== null && <Label text={prizePoolToken} />}
      </View>
      {prizes.length > 0 && <PrizeStrip prizes={prizes} isGrand={isGrand} />}
      {!isDrawPhase && !isExpired && <RevealCountdown drawTime={drawTime} />}
      {isExpired && (
        <ThemedText type="Heading/XSM/Semi-bold" className="text-white">
          {t("drawCompleted")}
        </ThemedText>
      )}
      {isExpired && grandPrizeWinner && <WinnerCard {...grandPrizeWinner} />}
    </View>
  );
}

const Label = ({ text }: { text: string }) => (
  <ThemedText type="Body/SM/Regular" className="text-center text-neutral-400">
    {text}
  </ThemedText>
);

function RevealCountdown({ drawTime }: { drawTime: Date | string }) {
  const { t } = useTranslation();
  const countdown = useFridayDrawCountdown({ targetTime: drawTime });
  return (
    <View>
      <Label text={t("fridayDraw.hero.drawRevealIn")} />
      <GradientCountdown
        {...countdown}
        size="lg"
        gradientColors={["#FFBE0B", "#FFEBB3"]}
        labelClassName="text-white"
        separatorClassName="text-white"
        className="pb-0"
      />
    </View>
  );
}

const glow = {
  textShadowColor: GOLD,
  textShadowRadius: 6,
  textShadowOffset: { width: 0, height: 0 },
};

function WinnerCard({ username, amountDisplay, tokenSymbol }: GrandPrizeWinner) {
  const { t } = useTranslation();
  const icon = tokenSymbol ? getTokenIcon(tokenSymbol) : null;
  const line = (style?: typeof glow) => (
    <ThemedText type="Heading/XSM/Semi-bold" style={style} className="text-center text-white">
      {`@${username} won `}
      <ThemedText type="Heading/XSM/Semi-bold" className="text-play-gold">
        {amountDisplay}
      </ThemedText>
      {tokenSymbol ? ` ${tokenSymbol}!` : "!"}
    </ThemedText>
  );
  return (
    <View
      className="items-center gap-2 self-stretch rounded-2xl border border-play-gold bg-neutral-800 p-4"
      style={goldCardShadow}
    >
      <Label text={t("fridayDraw.hero.grandPrizeWinner")} />
      {icon !== null && <Image source={icon} className="size-8" />}
      <View className="self-stretch">
        <View aria-hidden className="absolute inset-0 opacity-40">
          {line(glow)}
        </View>
        {line()}
      </View>
    </View>
  );
}
