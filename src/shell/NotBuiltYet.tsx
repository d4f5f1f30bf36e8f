import { usePathname } from "expo-router";
import { Text, View } from "react-native";

/** The placeholder for routes without a screen. Search for its name to see what is left to build. */
export function NotBuiltYet() {
  const path = usePathname();
  return (
    <View className="flex-1 items-center justify-center gap-2 bg-background px-4">
      <Text role="heading" className="text-center text-lg font-semibold text-neutral-900">
        This screen is not built yet
      </Text>
      <Text className="text-center text-sm text-neutral-600">{path}</Text>
    </View>
  );
}
