import { useState } from "react";
import { ScrollView } from "react-native";
import { Button } from "@/ui/Button";
import { DateTimePicker } from "@/ui/DateTimePicker";
import { SheetFooter } from "@/ui/modal/SheetFooter";
import { useGlobalModal, type SheetContentProps } from "@/ui/modal/modalStack";
import { RadioGroup, RadioGroupItem } from "@/ui/RadioGroup";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";

function Choices({ count, onDismiss }: { count: number } & SheetContentProps) {
  const [choice, setChoice] = useState<string>();
  return (
    <>
      <RadioGroup aria-label="Choices" value={choice} onValueChange={setChoice}>
        {Array.from({ length: count }, (_, index) => `Choice ${index + 1}`).map((name, index) => (
          <RadioGroupItem
            key={name}
            value={name}
            disabled={index === 2}
            className="rounded-2xl bg-neutral-100 p-4"
          >
            <ThemedText>{name}</ThemedText>
          </RadioGroupItem>
        ))}
      </RadioGroup>
      <SheetFooter reason={choice ? undefined : "Choose one to go on."}>
        <Button size="lg" disabled={!choice} onPress={onDismiss}>
          <Text>Continue</Text>
        </Button>
      </SheetFooter>
    </>
  );
}

export default function Pickers() {
  const { showBottomSheet } = useGlobalModal();
  const [mode, setMode] = useState<"date" | "datetime">();
  const [value, setValue] = useState(new Date("2030-01-31T10:00Z"));
  const showChoices = (count: number) =>
    showBottomSheet({
      title: `${count} choices`,
      component: Choices,
      props: { count },
      options: { enableDynamicSizing: true, enablePanDownToClose: true },
    });
  const buttons = {
    "Three choices": () => showChoices(3),
    "Twenty choices": () => showChoices(20),
    "Pick a date": () => setMode("date"),
    "Pick a date and a time in the time zone of Taipei": () => setMode("datetime"),
  };
  return (
    <ScrollView contentContainerClassName="gap-3 p-4">
      {Object.entries(buttons).map(([label, onPress]) => (
        <Button key={label} variant="secondary" onPress={onPress}>
          <Text>{label}</Text>
        </Button>
      ))}
      <ThemedText className="text-center">{value.toISOString()}</ThemedText>
      <DateTimePicker
        open={mode !== undefined}
        mode={mode ?? "date"}
        title="Start"
        value={value}
        timeZone="Asia/Taipei"
        onConfirm={(picked) => {
          setValue(picked);
          setMode(undefined);
        }}
        onCancel={() => setMode(undefined)}
      />
    </ScrollView>
  );
}
