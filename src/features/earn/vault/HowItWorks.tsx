import type { ReactNode } from "react";
import { View } from "react-native";
import type { IconComponent } from "@/ui/icons/icon";
import { ThemedText } from "@/ui/ThemedText";

export function HowItWorks({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View className="gap-2">
      <ThemedText role="heading" type="Heading/XSM/Semi-bold" className="pb-1 text-neutral-900">
        {title}
      </ThemedText>
      {children}
    </View>
  );
}

interface StepProps {
  icon: IconComponent;
  text: string;
  /** How far the user has come, such as "2/3". */
  count?: string | undefined;
  isMuted?: boolean | undefined;
}

export function Step({ icon: Icon, text, count, isMuted = false }: StepProps) {
  return (
    <View className="flex-row items-center gap-3 rounded-2xl bg-neutral-100 p-4">
      <Icon className="size-5 text-neutral-900" />
      <ThemedText
        type="Body/SM/Regular"
        className={`flex-1 leading-5 ${isMuted ? "text-neutral-700" : "text-neutral-900"}`}
      >
        {text}
      </ThemedText>
      {!!count && (
        <ThemedText type="Body/SM/Semi-bold" className="text-neutral-900">
          {count}
        </ThemedText>
      )}
    </View>
  );
}
