import { useState } from "react";
import { ScrollView, View } from "react-native";
import { CodeInput } from "@/ui/CodeInput";
import { HorizontalTabs } from "@/ui/HorizontalTabs";
import { QrCode } from "@/ui/QrCode";
import { ThemedText } from "@/ui/ThemedText";

const forms = ["Digits", "Letters", "Wrong"];
const tabs = forms.map((form) => ({ id: form, label: form, value: form }));

export default function Codes() {
  const [form, setForm] = useState("Digits");
  const [code, setCode] = useState("");
  return (
    <ScrollView contentContainerClassName="gap-6 pb-4">
      <HorizontalTabs tabs={tabs} activeTab={form} onTabPress={setForm} />
      <View className="gap-3 px-4">
        <CodeInput
          aria-label="Code"
          value={code}
          onChange={setCode}
          letters={form === "Letters"}
          wrong={form === "Wrong"}
        />
        <ThemedText type="Body/SM/Regular" className="text-neutral-600">
          Typed: {code || "nothing yet"}
        </ThemedText>
      </View>
      <View className="items-center bg-neutral-100 py-6">
        <QrCode text="https://zorvi.example/p/1" size={240} margin={16} label="Payment address" />
      </View>
    </ScrollView>
  );
}
