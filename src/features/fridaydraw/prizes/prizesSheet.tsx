import { View } from "react-native";
import { CoinFall } from "@/features/luckydraw/illustrations/gifts";
import { useGlobalModal } from "@/ui/modal/modalStack";
import { ThemedText } from "@/ui/ThemedText";
import { sheetOfHeight } from "../widgets/sheetOptions";

interface PrizesProps {
  prizes: { rank: number; amount: string }[];
  specialMessage?: string | undefined;
}

export function PrizesContent({ prizes, specialMessage }: PrizesProps) {
  const lines = prizes.map(({ rank, amount }) => `${rank}. ${amount}`);
  if (specialMessage) lines.push(`${prizes.length + 1}. ${specialMessage}`);
  return (
    <View className="gap-3 pb-2">
      <CoinFall />
      <ThemedText role="heading" type="Heading/SM/Semi-bold" className="text-neutral-900">
        Total Draw prize:
      </ThemedText>
      {lines.map((line, index) => (
        <ThemedText key={index} className="text-neutral-700">
          {line}
        </ThemedText>
      ))}
    </View>
  );
}

export function useShowFridayDrawPrizes() {
  const { showBottomSheet } = useGlobalModal();
  return (props: PrizesProps) =>
    void showBottomSheet({ component: PrizesContent, props, options: sheetOfHeight("90%") });
}
