import { View } from "react-native";
import { Icons } from "@/ui/icons";
import { SafeArea } from "@/ui/SafeArea";
import { ThemedText } from "@/ui/ThemedText";

export default function AllIcons() {
  return (
    <SafeArea>
      <View className="flex-row flex-wrap gap-y-4 p-4">
        {Object.entries(Icons).map(([name, Icon]) => (
          <View key={name} className="w-1/4 items-center gap-1">
            <Icon />
            <ThemedText
              type="Body/XSM/Regular"
              className="text-neutral-600"
              numberOfLines={1}
              style={{ fontSize: 10 }}
            >
              {name}
            </ThemedText>
          </View>
        ))}
      </View>
    </SafeArea>
  );
}
