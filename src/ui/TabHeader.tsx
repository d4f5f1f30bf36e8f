import type { ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { ThemedText } from "./ThemedText";

/** The title of a tab's first screen, with the header's buttons as children. */
export const TabHeader = ({ title, children }: { title: string; children?: ReactNode }) => (
  <View className="min-h-16 flex-row items-center gap-4 px-4 py-3">
    <ThemedText
      role="heading"
      type="Heading/SM/Semi-bold"
      numberOfLines={1}
      className="flex-1 text-neutral-900"
    >
      {title}
    </ThemedText>
    {children}
  </View>
);

/** A heading within a tab: smaller than the tab's title, larger than a card's. */
export const SectionTitle = ({ className, children }: { className?: string; children: string }) => (
  <ThemedText
    role="heading"
    type="Heading/SM/Semi-bold"
    style={{ fontSize: 18 }}
    className={cn("shrink text-neutral-900", className)}
  >
    {children}
  </ThemedText>
);
