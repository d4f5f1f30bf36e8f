import { useRef, useState } from "react";
import { ScrollView } from "react-native";
import { sleep } from "@/core/async";
import { Blur } from "@/ui/Blur";
import { Confetti } from "@/ui/Confetti";
import { Gradient, PLAY_GRADIENT } from "@/ui/Gradient";
import { IcGiftBox } from "@/ui/icons/icGiftBox";
import { SwipeCard, type SwipeCardHandle } from "@/ui/SwipeCard";
import { ThemedText } from "@/ui/ThemedText";

export default function Draws() {
  const card = useRef<SwipeCardHandle>(null);
  const [swipes, setSwipes] = useState(0);
  const [celebrating, setCelebrating] = useState(false);
  const reveal = async () => {
    setSwipes((count) => count + 1);
    await sleep(2000);
    setCelebrating(true);
    card.current?.reset();
  };
  return (
    <Gradient colors={PLAY_GRADIENT} className="flex-1">
      <ScrollView contentContainerClassName="grow justify-center py-6">
        <SwipeCard
          ref={card}
          label="Swipe to reveal prize..."
          waitingTitle="Wait a moment..."
          waitingText="Revealing your prize"
          onSwipe={reveal}
        >
          <IcGiftBox className="mb-4 size-12 text-play-to" />
          <ThemedText type="Heading/SM/Semi-bold">Are you feeling lucky?</ThemedText>
          <ThemedText className="mt-8 text-neutral-600">Total prize pool</ThemedText>
          <ThemedText type="Heading/LG/Semi-bold">$100.00</ThemedText>
        </SwipeCard>
      </ScrollView>
      <Blur intensity={96} tint="light" className="items-center p-4">
        <ThemedText>Swiped {swipes} times</ThemedText>
      </Blur>
      <Confetti visible={celebrating} onComplete={() => setCelebrating(false)} />
    </Gradient>
  );
}
