import { View } from "react-native";
import { formatCardBalance } from "@/i18n/format";
import { ThemedText } from "@/ui/ThemedText";

/** "--" for an amount that couldn't be read. */
export const formatRevenue = (cents: string | undefined) =>
  cents === undefined ? "--" : formatCardBalance(cents);

/** Labelled figures in columns of equal width. */
export function Figures({ figures }: { figures: [label: string, value: string][] }) {
  return (
    <View className="flex-row gap-4">
      {figures.map(([label, value]) => (
        <View key={label} accessible className="flex-1 justify-between gap-1">
          <ThemedText type="Body/SM/Regular" className="text-neutral-600">
            {label}
          </ThemedText>
          <ThemedText type="Heading/SM/Semi-bold" className="text-neutral-900">
            {value}
          </ThemedText>
        </View>
      ))}
    </View>
  );
}

export const Earned = ({ cents }: { cents: string }) => (
  <ThemedText type="Heading/XSM/Semi-bold" className="text-neutral-900">
    +{formatCardBalance(cents)}
  </ThemedText>
);
