import { useRef, useState } from "react";
import { ScrollView, View } from "react-native";
import { Avatar } from "@/ui/Avatar";
import { Button } from "@/ui/Button";
import {
  StackedVerticalCarousel,
  type StackedVerticalCarouselHandle,
} from "@/ui/carousel/StackedVerticalCarousel";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";

const winners = [
  { name: "ann", amount: "$25.00" },
  { name: "Bob", amount: "$4.20" },
  { name: "Chloé", amount: "$1,000.00" },
  { name: "大伟", amount: "$12.50" },
  { name: "Eve", amount: "$8.88" },
  { name: "Frank", amount: "$0.50" },
];
type Winner = (typeof winners)[number];

const drawWinner = ({ name, amount }: Winner) => (
  <View className="h-[72px] flex-row items-center gap-3 rounded-2xl border border-neutral-200 bg-white px-4">
    <Avatar fallback={name} size="sm" />
    <ThemedText type="Body/MD/Semi-bold" className="flex-1">
      {name}
    </ThemedText>
    <ThemedText type="Heading/XSM/Semi-bold">{amount}</ThemedText>
  </View>
);

const colors = ["bg-primary-100", "bg-success-100", "bg-warning-100"];

export default function Piles() {
  const pile = useRef<StackedVerticalCarouselHandle>(null);
  const [front, setFront] = useState(0);
  const act = (name: "next" | "previous" | "pause" | "resume") => (
    <Button size="sm" className="px-3" onPress={() => pile.current?.[name]()}>
      <Text className="capitalize">{name}</Text>
    </Button>
  );
  return (
    <ScrollView className="bg-neutral-100" contentContainerClassName="gap-4 p-4">
      <View className="h-[210px] overflow-hidden" testID="winners">
        <StackedVerticalCarousel
          data={winners}
          renderCard={drawWinner}
          height={72}
          stackSize={4}
          autoPlay
          autoPlayInterval={2000}
        />
      </View>

      <View className="h-[210px]" testID="pile">
        <StackedVerticalCarousel
          ref={pile}
          data={colors}
          onAdvance={setFront}
          renderCard={(color, place) => (
            <View className={`h-[100px] rounded-2xl p-4 ${color}`}>
              <ThemedText>
                {color}, place {place}
              </ThemedText>
            </View>
          )}
        />
      </View>
      <ThemedText className="text-center">In front: {front}</ThemedText>
      <View className="flex-row justify-center gap-2">
        {act("previous")}
        {act("next")}
        {act("pause")}
        {act("resume")}
      </View>

      <View className="h-[120px]" testID="single">
        <StackedVerticalCarousel data={winners.slice(0, 1)} renderCard={drawWinner} height={72} />
      </View>
      <View className="h-[60px]">
        <StackedVerticalCarousel data={[]} renderCard={drawWinner} autoPlay />
      </View>
    </ScrollView>
  );
}
