import type { ReactNode } from "react";
import { View } from "react-native";
import { ThemedText } from "@/ui/ThemedText";

/** The tab's title, with the header's buttons as children. */
export function TabHeader({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View className="flex-row items-center justify-between gap-4 px-4 py-3">
      <ThemedText role="heading" type="Heading/MD/Semi-bold" className="text-neutral-900">
        {title}
      </ThemedText>
      {children}
    </View>
  );
}

export function SectionTitle({ children }: { children: string }) {
  return (
    <ThemedText role="heading" type="Heading/SM/Semi-bold" className="shrink text-neutral-900">
      {children}
    </ThemedText>
  );
}
