import { type ReactNode } from "react";
import { View } from "react-native";
import { LiveRegion } from "../LiveRegion";
import { NavigationHeader } from "../NavigationHeader";
import { SafeArea } from "../SafeArea";
import { ThemedText } from "../ThemedText";

interface ProcessingViewProps {
  illustration: ReactNode;
  title: string;
  text: string;
  /** Without it the screen has no close button. */
  onClose?: (() => void) | undefined;
}

/** What the user sees while a payment is on its way. */
export function ProcessingView({ illustration, title, text, onClose }: ProcessingViewProps) {
  return (
    <SafeArea className="bg-background">
      {onClose ? <NavigationHeader onPress={onClose} /> : <View className="h-14" />}
      <LiveRegion
        says={`${title}. ${text}`}
        className="flex-1 items-center justify-center gap-3 px-8 pb-14 pt-4"
      >
        <View className="mb-5">{illustration}</View>
        <ThemedText role="heading" type="Heading/MD/Semi-bold" className="text-center">
          {title}
        </ThemedText>
        <ThemedText className="max-w-80 text-center leading-6 text-neutral-600">{text}</ThemedText>
      </LiveRegion>
    </SafeArea>
  );
}
