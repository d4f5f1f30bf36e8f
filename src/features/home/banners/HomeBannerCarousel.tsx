import { useWindowDimensions, View } from "react-native";
import { ParallaxCarousel } from "@/ui/carousel/ParallaxCarousel";
import { loadLater } from "@/ui/loadLater";
import { useHomeBannerItems } from "./useHomeBannerItems";

const BannerItemRenderer = loadLater(
  async () => (await import("./BannerItemRenderer")).BannerItemRenderer,
);

/** The strip of operations that are under way or have just ended. */
export function HomeBannerCarousel() {
  const { items } = useHomeBannerItems();
  const { width } = useWindowDimensions();
  const [first] = items;
  if (!first) return null;
  if (items.length === 1) {
    return (
      <View className="px-4 pb-2">
        <BannerItemRenderer item={first} />
      </View>
    );
  }
  return (
    <ParallaxCarousel
      // Otherwise the carousel could rest on a page that no longer exists.
      key={items.length}
      data={items}
      renderItem={({ item }) => (
        <View key={item.key} className="px-4">
          <BannerItemRenderer item={item} />
        </View>
      )}
      width={width}
      height={60}
      loop={false}
      showPagination
      paginationClassName="justify-center"
      className="overflow-hidden"
    />
  );
}
