import { useState } from "react";
import { View } from "react-native";
import { Button } from "@/ui/Button";
import { Loading } from "@/ui/loading/Loading";
import { LoadingScreen } from "@/ui/loading/LoadingScreen";
import { Text } from "@/ui/Text";

const showFor = (milliseconds: number, message?: string) => {
  Loading.show(message);
  setTimeout(() => Loading.hide(), milliseconds);
};

export default function LoadingPage() {
  const [presses, setPresses] = useState(0);
  return (
    <View className="flex-1 gap-3 p-4">
      <Button onPress={() => showFor(2000)}>
        <Text>Over everything for 2 seconds</Text>
      </Button>
      <Button
        variant="secondary"
        onPress={() => {
          showFor(2000, "Freezing your card, which may take a moment");
          setTimeout(() => Loading.updateMessage("正在冻结卡片"), 1000);
        }}
      >
        <Text>With a message that changes</Text>
      </Button>
      <Button variant="outline" onPress={() => setPresses(presses + 1)}>
        <Text>Pressed {presses} times</Text>
      </Button>
      <View className="flex-1 rounded-2xl bg-neutral-100">
        <LoadingScreen overlay={false} />
      </View>
      <View className="flex-1 rounded-2xl bg-neutral-100">
        <LoadingScreen overlay={false} message="" size="small" />
      </View>
    </View>
  );
}
