import { View } from "react-native";
import { Star1 } from "@/ui/icons/star1";
import { ThemedText } from "@/ui/ThemedText";

export const PointsPill = ({ label }: { label: string }) => (
  <View className="flex-row items-center gap-1 rounded-full bg-warning-100 px-2 py-1">
    <Star1 className="size-3.5 text-warning-500" />
    <ThemedText type="Body/XSM/Semi-bold" className="text-warning-700">
      {label}
    </ThemedText>
  </View>
);
