import { useState } from "react";
import { View } from "react-native";
import { BottomAction } from "@/ui/BottomAction";
import { Button } from "@/ui/Button";
import { HorizontalTabs } from "@/ui/HorizontalTabs";
import { Input } from "@/ui/Input";
import { MoreButton } from "@/ui/MoreButton";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { SafeArea, type SafeAreaProps } from "@/ui/SafeArea";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { VStack } from "@/ui/VStack";

const forms = {
  Plain: {},
  Aware: { keyboardAwareScroll: true },
  Fixed: { scrollable: false },
} satisfies Record<string, SafeAreaProps>;
type Form = keyof typeof forms;
const tabs = (Object.keys(forms) as Form[]).map((form) => ({ id: form, label: form, value: form }));

/** The three scrolling modes of `SafeArea`, each with a pinned header and a pinned action. */
export default function Screens() {
  const [form, setForm] = useState<Form>("Plain");
  const [presses, setPresses] = useState(0);
  return (
    <SafeArea
      key={form}
      {...forms[form]}
      header={
        <NavigationHeader
          type="back"
          title="A title that is too long for one line"
          right={<MoreButton onPress={() => {}} />}
        />
      }
      onRefresh={() => setPresses(0)}
      backgroundUnderlay={<View className="h-40 bg-primary-100" />}
      bottomAction={
        <BottomAction
          reason={presses >= 3 ? "Three presses are enough. Pull down to start over." : undefined}
        >
          <Button size="lg" disabled={presses >= 3} onPress={() => setPresses(presses + 1)}>
            <Text>Pressed {presses} times</Text>
          </Button>
        </BottomAction>
      }
    >
      <HorizontalTabs tabs={tabs} activeTab={form} onTabPress={setForm} />
      <VStack space={4} className="p-4">
        {Array.from({ length: form === "Fixed" ? 3 : 12 }, (_, index) => (
          <VStack key={index} space={1}>
            <ThemedText type="Body/SM/Regular">Field {index + 1}</ThemedText>
            <Input aria-label={`Field ${index + 1}`} />
          </VStack>
        ))}
      </VStack>
      <ThemedText className="mt-auto p-4 text-center">The last line stays visible</ThemedText>
    </SafeArea>
  );
}
