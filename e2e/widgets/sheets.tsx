import { useState } from "react";
import { ScrollView, View } from "react-native";
import { Button } from "@/ui/Button";
import { Input } from "@/ui/Input";
import {
  useGlobalModal,
  type CustomWrapperProps,
  type SheetContentProps,
} from "@/ui/modal/modalStack";
import { Sheet } from "@/ui/modal/Sheet";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";

const paragraph =
  "Your money stays yours: Zorvi never moves it without your word, and every payment shows where it goes before it leaves.";

function Steps({ count, onDismiss }: { count: number } & Partial<SheetContentProps>) {
  return (
    <View className="gap-3">
      {Array.from({ length: count }, (_, index) => (
        <View key={index} className="rounded-2xl bg-neutral-100 p-4">
          <ThemedText type="Body/MD/Semi-bold">Step {index + 1}</ThemedText>
          <ThemedText type="Body/SM/Regular" className="text-neutral-600">
            {paragraph}
          </ThemedText>
        </View>
      ))}
      <Button onPress={onDismiss}>
        <Text>Got it</Text>
      </Button>
    </View>
  );
}

function Note({ onDismiss }: SheetContentProps) {
  const [text, setText] = useState("");
  return (
    <View className="gap-3">
      <Input aria-label="Note" value={text} onChangeText={setText} placeholder="What is it for?" />
      <Button onPress={onDismiss}>
        <Text>Save</Text>
      </Button>
    </View>
  );
}

function Own({ modal, onDismiss }: CustomWrapperProps<{ amount: string }>) {
  return (
    <Sheet
      label="Confirm transfer"
      options={{ enableDynamicSizing: true, enablePanDownToClose: true }}
      onClose={onDismiss}
    >
      <ThemedText>You send {modal.props?.amount}.</ThemedText>
    </Sheet>
  );
}

export default function Sheets() {
  const modal = useGlobalModal();
  const [answer, setAnswer] = useState("none yet");
  const cases: Record<string, () => unknown> = {
    Alert: () => modal.showAlert("Withdrawal on its way", paragraph),
    Confirm: () =>
      modal
        .showConfirm({
          title: "删除联系人？",
          message: "删除后可以随时再添加。",
          options: { enableDynamicSizing: true },
          onConfirm: () => new Promise((done) => setTimeout(done, 1500)),
        })
        .then((yes) => setAnswer(yes ? "yes" : "no")),
    "As high as its content": () =>
      modal.showBottomSheet({
        title: "How it works",
        component: Steps,
        props: { count: 2 },
        options: { enableDynamicSizing: true, enablePanDownToClose: true },
      }),
    "Long content": () =>
      modal.showBottomSheet({
        title:
          "Everything that you may want to know about the growth vault and its many strategies",
        message: paragraph,
        component: Steps,
        props: { count: 12 },
        options: { scrollable: true, enablePanDownToClose: true },
      }),
    "Long content, as high as it": () =>
      modal.showBottomSheet({
        component: Steps,
        props: { count: 12 },
        options: { enableDynamicSizing: true, enablePanDownToClose: true, showHandle: false },
      }),
    "At least 54 %": () =>
      modal.showBottomSheet({
        component: Steps,
        props: { count: 1 },
        options: { snapPoints: ["54%"], initialSnapIndex: 0, enableDynamicSizing: true },
      }),
    "Neither handle nor close button": () =>
      modal.showBottomSheet({
        component: Steps,
        props: { count: 2 },
        options: {
          snapPoints: ["84%"],
          initialSnapIndex: 0,
          showHandle: false,
          hideCloseButton: true,
        },
      }),
    "Cannot be closed": () =>
      modal.showBottomSheet({
        title: "Update Zorvi",
        component: Steps,
        props: { count: 1 },
        options: { enableDynamicSizing: true, enablePanDownToClose: false, hideCloseButton: true },
      }),
    "With a text field": () =>
      modal.showBottomSheet({
        title: "Add a note",
        component: Note,
        options: { enableDynamicSizing: true, enablePanDownToClose: true },
      }),
    "A sheet on a sheet": () =>
      modal.showBottomSheet({
        title: "First",
        component: () => (
          <Button onPress={() => modal.showAlert("Second", paragraph, { snapPoints: ["50%"] })}>
            <Text>Open another</Text>
          </Button>
        ),
      }),
    "A sheet that draws itself": () =>
      modal.showBottomSheet({
        useCustomWrapper: true,
        customWrapper: Own,
        props: { amount: "$25.00" },
      }),
  };
  return (
    <ScrollView contentContainerClassName="gap-3 p-4">
      {Object.entries(cases).map(([name, open]) => (
        <Button key={name} variant="secondary" onPress={open}>
          <Text>{name}</Text>
        </Button>
      ))}
      <ThemedText>Answer: {answer}</ThemedText>
    </ScrollView>
  );
}
