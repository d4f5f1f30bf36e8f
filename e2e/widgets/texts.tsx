import { Text } from "@/ui/Text";
import { SafeArea } from "@/ui/SafeArea";
import { ThemedText, type ThemedTextType } from "@/ui/ThemedText";
import { VStack } from "@/ui/VStack";

const types: ThemedTextType[] = [
  "Display/XL/Semi-bold",
  "Display/LG/Semi-bold",
  "Display/MD/Semi-bold",
  "Heading/LG/Semi-bold",
  "Heading/MD/Semi-bold",
  "Heading/SM/Semi-bold",
  "Heading/XSM/Semi-bold",
  "Body/MD/Semi-bold",
  "Body/MD/Regular",
  "Body/SM/Semi-bold",
  "Body/SM/Regular",
  "Body/XSM/Semi-bold",
  "Body/XSM/Regular",
];

export default function Texts() {
  return (
    <SafeArea>
      <VStack space={4} className="p-4">
        {types.map((type) => (
          <VStack key={type}>
            <ThemedText type="Body/XSM/Regular" className="text-neutral-600">
              {type}
            </ThemedText>
            <ThemedText type={type} numberOfLines={2}>
              $1,204.50 你的钱 Agjy
            </ThemedText>
          </VStack>
        ))}
        <Text>
          A plain text is drawn in the platform’s own font at 16 points, and wraps when its line is
          full. 普通文字使用系统字体。
        </Text>
        <Text className="text-sm text-neutral-600">Small and grey, by its class</Text>
        <Text className="font-script text-lg">Lucky Draw</Text>
        <ThemedText className="text-lg text-primary">
          A size class changes no named style
        </ThemedText>
      </VStack>
    </SafeArea>
  );
}
