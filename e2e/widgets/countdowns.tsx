import { useState } from "react";
import { ScrollView, View } from "react-native";
import { Button } from "@/ui/Button";
import { COUNTDOWN_GRADIENTS, GradientCountdown } from "@/ui/GradientCountdown";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { useCountdown } from "@/ui/useCountdown";

const second = 1000;
const day = 86_400 * second;

export default function Countdowns() {
  const [target, setTarget] = useState(() => Date.now() + 2 * day + 5 * second);
  const [ends, setEnds] = useState(0);
  const { isComplete, formatted, ...left } = useCountdown(target, {
    onComplete: () => setEnds((count) => count + 1),
  });
  return (
    <ScrollView className="bg-neutral-100" contentContainerClassName="gap-4 p-4">
      <View className="rounded-2xl bg-white p-4">
        <GradientCountdown {...left} size="sm" />
        <GradientCountdown {...left} />
        <GradientCountdown {...left} size="lg" />
        <ThemedText type="Body/SM/Regular" className="text-center text-neutral-600">
          {Object.values(formatted).join(":")}
          {isComplete ? ", reached" : ", running"}, ended {ends} times
        </ThemedText>
      </View>
      <View className="flex-row justify-center gap-2">
        <Button size="sm" onPress={() => setTarget(Date.now() + 5 * second)}>
          <Text>5 s</Text>
        </Button>
        <Button size="sm" onPress={() => setTarget(Date.now() + 100 * day)}>
          <Text>100 days</Text>
        </Button>
        <Button size="sm" variant="secondary" onPress={() => setTarget(0)}>
          <Text>Past</Text>
        </Button>
      </View>

      <View className="rounded-2xl bg-neutral-900 p-4">
        <GradientCountdown
          {...left}
          size="lg"
          gradientColors={["#ffbe0b", "#ffebb3"]}
          labelClassName="text-white"
          separatorClassName="text-white"
        />
      </View>
      <View className="rounded-2xl bg-white p-4">
        <GradientCountdown {...left} gradientColors={["#adb5bd", "#adb5bd"]} className="py-0" />
      </View>
      <View className="rounded-2xl bg-white p-4">
        <GradientCountdown
          days={123}
          hours={11}
          minutes={1}
          seconds={8}
          size="sm"
          gradientColors={COUNTDOWN_GRADIENTS.JACKPOT}
          labels={{ days: "天" }}
          className="justify-start"
        />
        <GradientCountdown days={1234} hours={23} minutes={11} seconds={11} size="lg" />
      </View>
    </ScrollView>
  );
}
