import { Link } from "expo-router";
import { Text, View } from "react-native";

export function NotFoundScreen() {
  return (
    <View className="flex-1 items-center justify-center gap-2 bg-background p-5">
      <Text role="heading" className="text-center text-lg font-semibold text-neutral-900">
        This screen does not exist.
      </Text>
      <Link href="/" className="min-h-11 py-3 text-primary">
        Go to home screen!
      </Link>
    </View>
  );
}
