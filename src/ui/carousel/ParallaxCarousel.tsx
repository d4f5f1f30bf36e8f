import { useRef, type ReactNode } from "react";
import { Dimensions, View } from "react-native";
import { useSharedValue } from "react-native-reanimated";
import {
  Carousel,
  type CarouselPanGesture,
  type CarouselRef,
} from "react-native-reanimated-carousel";
import { cn } from "@/core/classNames";
import { PaginationDots } from "./PaginationDots";

const { width: windowWidth } = Dimensions.get("window");

export interface ParallaxCarouselProps<Item> {
  data: Item[];
  renderItem: (page: { item: Item; index: number }) => ReactNode;
  /** Of one page; the window's by default. */
  width?: number | undefined;
  height: number;
  autoPlay?: boolean | undefined;
  autoPlayInterval?: number | undefined;
  loop?: boolean | undefined;
  defaultIndex?: number | undefined;
  onSnapToItem?: ((index: number) => void) | undefined;
  showPagination?: boolean | undefined;
  /** Places the row of dots, which otherwise follows the pages. */
  paginationClassName?: string | undefined;
  className?: string | undefined;
}

/** A row of pages of which a swipe brings the next to the middle. */
export function ParallaxCarousel<Item>({
  data,
  renderItem,
  width = windowWidth,
  height,
  autoPlay = false,
  autoPlayInterval = 3000,
  loop = true,
  defaultIndex = 0,
  onSnapToItem,
  showPagination = false,
  paginationClassName,
  className,
}: ParallaxCarouselProps<Item>) {
  const carousel = useRef<CarouselRef>(null);
  const progress = useSharedValue(0);

  const scrollTo = (index: number) => {
    // Counted within the row also where it loops, so that the pages pass in the order of the dots.
    const page = Math.round(progress.value);
    const current = ((page % data.length) + data.length) % data.length;
    if (index > current) carousel.current?.next({ count: index - current });
    if (index < current) carousel.current?.prev({ count: current - index });
  };

  return (
    <View className={cn("relative", className)} style={{ minWidth: width }}>
      <Carousel
        ref={carousel}
        data={data}
        renderItem={({ item, index }) => (
          <View className="flex-1">{renderItem({ item, index })}</View>
        )}
        itemSize={width}
        style={{ width: "100%", height, overflow: "visible" }}
        contentContainerStyle={{ overflow: "visible" }}
        layout={{ type: "parallax", scale: 1, offset: 24 }}
        loop={loop}
        autoplay={autoPlay}
        autoplayInterval={autoPlayInterval}
        // The library throws at the index of a page that isn't there.
        defaultIndex={data.length === 0 || defaultIndex in data ? defaultIndex : 0}
        progress={progress}
        onConfigurePanGesture={leaveVerticalToThePage}
        {...(onSnapToItem && { onSnapToItem })}
      />
      {showPagination && (
        <PaginationDots
          count={data.length}
          progress={progress}
          onPress={scrollTo}
          className={paginationClassName}
        />
      )}
    </View>
  );
}

function leaveVerticalToThePage(pan: CarouselPanGesture) {
  pan.activeOffsetX([-10, 10]).failOffsetY([-10, 10]);
  pan.config.touchAction = "pan-y";
}
