import { View } from "react-native";
import { Text } from "@/ui/Text";
export default function Index() {
  return (
    <View>
      <Text>Hi</Text>
    </View>
  );
}
