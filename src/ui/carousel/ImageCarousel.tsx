import { View } from "react-native";
import { Image } from "../Image";
import { Text } from "../Text";
import { ParallaxCarousel, type ParallaxCarouselProps } from "./ParallaxCarousel";

interface Picture {
  uri: string;
  title?: string | undefined;
}

interface ImageCarouselProps extends Omit<ParallaxCarouselProps<Picture>, "data" | "renderItem"> {
  images: Picture[];
}

export function ImageCarousel({ images, ...props }: ImageCarouselProps) {
  return (
    <ParallaxCarousel
      showPagination
      data={images}
      renderItem={({ item: { uri, title } }) => (
        <View className="flex-1 overflow-hidden rounded-lg">
          <Image source={{ uri }} contentFit="cover" className="size-full" />
          {title && (
            <View className="absolute inset-x-0 bottom-0 bg-black/50 p-4">
              <Text className="font-body-semibold text-lg text-white">{title}</Text>
            </View>
          )}
        </View>
      )}
      {...props}
    />
  );
}
