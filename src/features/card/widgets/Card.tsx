import { View } from "react-native";
import { cn } from "@/core/classNames";
import { useTranslation } from "@/i18n/i18n";
import { Badge } from "@/ui/Badge";
import { ThemedText } from "@/ui/ThemedText";
import type { CardStatus } from "../data/model";
import { CARD_HEIGHT, CARD_WIDTH, CardArtwork } from "./CardArtwork";

const badges = {
  active: { text: "activeBadge", dot: "bg-success-500" },
  locked: { text: "frozenBadge", dot: "bg-white" },
  canceled: { text: "cancelledBadge", dot: "bg-white" },
  notActivated: { text: "notActivatedBadge", dot: "bg-neutral-500" },
} as const;

interface CardProps {
  last4?: string | undefined;
  /** A status that this version of the app doesn't know gets no badge. */
  status?: CardStatus | undefined;
}

/** The card face, as wide as its parent. */
export function Card({ last4, status }: CardProps) {
  const { t } = useTranslation("spend.card");
  const badge = status && badges[status];
  const badgeText = badge && t(`cards.${badge.text}`);
  const isCanceled = status === "canceled";
  return (
    <View
      accessible
      role="img"
      aria-label={[t("common.zorviCard"), last4, badgeText].filter(Boolean).join(", ")}
      className="w-full overflow-hidden rounded-2xl"
      style={{ aspectRatio: CARD_WIDTH / CARD_HEIGHT }}
    >
      <View className="absolute inset-0">
        <CardArtwork />
      </View>
      {isCanceled && <View className="absolute inset-0 bg-black/55" />}
      {badge && (
        <Badge className="absolute right-4 top-4 gap-1.5 bg-[#0b0a30]/70 px-2.5">
          <View className={cn("size-1.5 rounded-full", badge.dot)} />
          <ThemedText type="Body/XSM/Semi-bold" maxFontSizeMultiplier={1.3} className="text-white">
            {badgeText}
          </ThemedText>
        </Badge>
      )}
      {!!last4 && (
        <ThemedText
          type="Heading/SM/Semi-bold"
          maxFontSizeMultiplier={1.3}
          className={cn(
            "absolute bottom-4 left-[6.4%]",
            isCanceled ? "text-white/70" : "text-white",
          )}
          style={{ fontSize: 18, letterSpacing: 1.5, fontVariant: ["tabular-nums"] }}
        >
          {`••• ${last4}`}
        </ThemedText>
      )}
    </View>
  );
}

/** The card as a small picture in a row. */
export const CardThumbnail = () => (
  <View aria-hidden className="h-[30px] w-12 overflow-hidden rounded">
    <CardArtwork />
  </View>
);
