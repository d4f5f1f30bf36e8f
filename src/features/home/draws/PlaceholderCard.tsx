import { View } from "react-native";
import { cn } from "@/core/classNames";
import { Rays } from "@/features/luckydraw/illustrations/scenes";
import { useTranslation } from "@/i18n/i18n";
import { ThemedText } from "@/ui/ThemedText";
import { CrownPicture, GiftPicture, palettes } from "./artwork";
import { limitedScale } from "./CardFrame";
import type { DrawCardProps } from "./useDrawCard";

/** Stands in a slot whose draw hasn't been announced yet. */
export function PlaceholderCard({ slot, expanded = false }: DrawCardProps) {
  const { t } = useTranslation();
  const { isGrandPrize, totalSlots, index } = slot;
  const tone = isGrandPrize ? "dark" : "blue";
  const Picture = isGrandPrize ? CrownPicture : GiftPicture;
  const ink = isGrandPrize ? "text-white" : "text-info-700";

  let title = t("play.placeholder.numbered", { number: index + 1 });
  if (isGrandPrize) title = t("play.placeholder.finale");
  if (totalSlots === 1) title = t("fridayDraw.section.singleCardTitle");

  return (
    <View
      className={cn(
        "mx-4 flex-1 items-center justify-center overflow-hidden rounded-2xl",
        !expanded && "flex-row pl-3",
      )}
      style={{ backgroundColor: palettes[tone].ground }}
    >
      <View aria-hidden className="absolute inset-0">
        <Rays />
      </View>
      <View aria-hidden>
        <Picture tone={tone} size={expanded ? 150 : 88} />
      </View>
      <View className={cn("shrink gap-1 px-3", expanded && "items-center pb-4")}>
        <ThemedText {...limitedScale} type="Heading/SM/Semi-bold" className={ink}>
          {title}
        </ThemedText>
        <ThemedText {...limitedScale} type="Body/SM/Regular" className={ink}>
          {t("fridayDraw.card.comingSoon")}
        </ThemedText>
      </View>
    </View>
  );
}
