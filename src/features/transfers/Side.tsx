import { type ReactNode } from "react";
import { View } from "react-native";
import { ChevronDown } from "@/ui/icons/chevronDown";
import { ThemedText } from "@/ui/ThemedText";

/** One end of a transfer: where the money comes from, or where it goes. */
export const Side = ({ label, children }: { label: string; children: ReactNode }) => (
  <View className="gap-2">
    <ThemedText type="Body/SM/Regular" className="text-neutral-600">
      {label}
    </ThemedText>
    <View className="gap-4 rounded-2xl bg-neutral-100 p-4">{children}</View>
  </View>
);

/** Leads from one end to the other. */
export const WayDown = () => (
  <View className="z-10 -my-2 size-10 items-center justify-center self-center rounded-full border-4 border-white bg-neutral-200">
    <ChevronDown width={14} height={14} strokeWidth={2.5} className="text-neutral-900" />
  </View>
);
