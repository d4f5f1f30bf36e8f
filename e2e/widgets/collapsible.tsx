import { useLocalSearchParams } from "expo-router";
import { View } from "react-native";
import { CollapsibleHeader } from "@/ui/CollapsibleHeader";
import { IcInfo } from "@/ui/icons/icInfo";
import { RoundButton } from "@/ui/RoundButton";
import { ThemedText } from "@/ui/ThemedText";

/** `?full=1` shows the header with all of its optional parts. */
export default function Collapsible() {
  const full = !!useLocalSearchParams().full;
  return (
    <CollapsibleHeader
      title={full ? "A title that is far too long for one line of a phone" : "Test items"}
      className="bg-neutral-100"
      contentClassName="px-4"
      enableBlur={full}
      headerBackground={full && <View className="flex-1 bg-primary-100" />}
      headerRight={
        full && (
          <RoundButton raised aria-label="About">
            <IcInfo className="size-4 text-neutral-600" />
          </RoundButton>
        )
      }
    >
      {Array.from({ length: 20 }, (_, index) => (
        <View key={index} className="mt-3 rounded-2xl bg-white p-4">
          <ThemedText type="Body/MD/Semi-bold">Item {index + 1}</ThemedText>
          <ThemedText type="Body/SM/Regular" className="text-neutral-600">
            Scroll up, and the title moves beside the back button.
          </ThemedText>
        </View>
      ))}
    </CollapsibleHeader>
  );
}
