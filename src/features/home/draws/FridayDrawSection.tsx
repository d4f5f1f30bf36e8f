import { useWindowDimensions, View } from "react-native";
import { cn } from "@/core/classNames";
import { useFridayDrawSeries } from "@/features/fridaydraw/series/useFridayDrawSeries";
import { useTranslation } from "@/i18n/i18n";
import { ParallaxCarousel } from "@/ui/carousel/ParallaxCarousel";
import { Spinner } from "@/ui/Spinner";
import { SectionTitle } from "@/ui/TabHeader";
import { getCarouselHeight } from "./carouselHeight";
import { GrandCard } from "./GrandCard";
import { SeriesCard } from "./SeriesCard";

interface FridayDrawSectionProps {
  /** The large version. The path can't tell the tabs apart, because home and play are mounted together. */
  expanded?: boolean;
  className?: string;
}

/** The current series of Friday draws. */
export function FridayDrawSection({ expanded = false, className }: FridayDrawSectionProps) {
  const { t } = useTranslation("fridayDraw.section");
  const { width, fontScale } = useWindowDimensions();
  const { slots, activeIndex, seriesTitle, displayCardCount, isLoading, isLoadingDisplaySeries } =
    useFridayDrawSeries();
  if (isLoadingDisplaySeries || (!isLoading && slots.length === 0)) return null;

  return (
    <View className={cn("gap-3", className)}>
      <SectionTitle className="px-4">
        {displayCardCount === 1 ? t("singleCardTitle") : seriesTitle || t("defaultTitle")}
      </SectionTitle>
      {isLoading ? (
        <View className="mx-4 h-[120px] justify-center rounded-2xl bg-white">
          <Spinner size={20} />
        </View>
      ) : (
        <ParallaxCarousel
          // A carousel reads `defaultIndex` only when it mounts.
          key={`${displayCardCount} ${slots.length} ${activeIndex}`}
          data={slots}
          renderItem={({ item }) => {
            const Card = item.isGrandPrize ? GrandCard : SeriesCard;
            return <Card slot={item} expanded={expanded} />;
          }}
          width={width}
          height={getCarouselHeight(Math.max(width - 32, 0), fontScale, expanded)}
          loop={false}
          defaultIndex={activeIndex}
          showPagination={slots.length > 1}
          paginationClassName="justify-center pb-0 pt-3"
          className="overflow-hidden"
        />
      )}
    </View>
  );
}
