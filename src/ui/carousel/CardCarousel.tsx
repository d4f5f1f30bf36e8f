import { View } from "react-native";
import { cn } from "@/core/classNames";
import { Text } from "../Text";
import { ParallaxCarousel, type ParallaxCarouselProps } from "./ParallaxCarousel";

interface TextCard {
  title: string;
  content: string;
  /** The background's class name. */
  color?: string | undefined;
}

interface CardCarouselProps extends Omit<ParallaxCarouselProps<TextCard>, "data" | "renderItem"> {
  cards: TextCard[];
}

export function CardCarousel({ cards, ...props }: CardCarouselProps) {
  return (
    <ParallaxCarousel
      showPagination
      data={cards}
      renderItem={({ item: { title, content, color } }) => (
        <View className={cn("mx-2 flex-1 rounded-lg bg-white p-4", color)}>
          <Text className="mb-2 font-body-semibold text-xl">{title}</Text>
          <Text className="font-body text-gray-600">{content}</Text>
        </View>
      )}
      {...props}
    />
  );
}
