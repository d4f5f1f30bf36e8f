import { useState } from "react";
import { ScrollView } from "react-native";
import { EmailInput } from "@/ui/EmailInput";
import { Input } from "@/ui/Input";
import { ThemedText } from "@/ui/ThemedText";

export default function Inputs() {
  const [email, setEmail] = useState("");
  const [valid, setValid] = useState<boolean>();
  return (
    <ScrollView contentContainerClassName="gap-3 p-4">
      <Input aria-label="Empty" placeholder="What is it for?" />
      <Input aria-label="Filled" defaultValue="Dinner on Friday" />
      <Input aria-label="Chinese" defaultValue="周五晚餐，谢谢！" />
      <Input
        aria-label="Long"
        defaultValue="A text that is longer than the field, so that its end has to wait outside"
      />
      <Input aria-label="Wrong" defaultValue="12,5o" className="border-error-500" />
      <Input aria-label="Not editable" defaultValue="Cannot be changed" editable={false} />
      <Input
        aria-label="Several lines"
        placeholder="Several lines"
        multiline
        style={{ height: 96, textAlignVertical: "top" }}
      />

      <ThemedText nativeID="emailLabel" type="Body/SM/Semi-bold" className="pt-3">
        Email
      </ThemedText>
      <EmailInput onEmailChange={setEmail} onValidationChange={setValid} />
      <ThemedText nativeID="emailError" type="Body/SM/Regular" className="text-neutral-600">
        {`"${email}" is ${valid === undefined ? "not judged yet" : valid ? "valid" : "not valid"}`}
      </ThemedText>
      <EmailInput initialValue="ann@example.com" onEmailChange={setEmail} disabled />
    </ScrollView>
  );
}
