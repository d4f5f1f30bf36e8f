import type { ReactNode } from "react";
import { View } from "react-native";
import { LiveRegion } from "@/ui/LiveRegion";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { SafeArea } from "@/ui/SafeArea";
import { ThemedText } from "@/ui/ThemedText";
import { useBackCloses } from "@/ui/useBackCloses";
import { ActionButtons, type Action } from "./ActionButtons";

interface TransactionStatusScreenProps {
  illustration: ReactNode;
  title: string;
  subtitle?: string | undefined;
  primaryButton?: Action | undefined;
  secondaryButton?: Action | undefined;
  onClose: () => void;
}

/** Tells how an order stands. It scrolls only when its text doesn't fit. */
export function TransactionStatusScreen({
  illustration,
  title,
  subtitle,
  primaryButton,
  secondaryButton,
  onClose,
}: TransactionStatusScreenProps) {
  useBackCloses(onClose);
  return (
    <SafeArea
      className="bg-background"
      header={<NavigationHeader onPress={onClose} />}
      bottomAction={
        (primaryButton ?? secondaryButton) && (
          <ActionButtons primary={primaryButton} secondary={secondaryButton} />
        )
      }
    >
      <LiveRegion
        says={[title, subtitle].filter(Boolean).join("\n")}
        className="flex-1 items-center justify-center gap-3 px-8 py-8"
      >
        <View className="mb-5">{illustration}</View>
        <ThemedText role="heading" type="Heading/MD/Semi-bold" className="max-w-full text-center">
          {title}
        </ThemedText>
        {!!subtitle && (
          <ThemedText
            type="Body/SM/Regular"
            className="max-w-full text-center leading-5 text-neutral-600"
          >
            {subtitle}
          </ThemedText>
        )}
      </LiveRegion>
    </SafeArea>
  );
}
