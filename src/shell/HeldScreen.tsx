import { type ReactNode } from "react";
import { View } from "react-native";
import { BottomAction } from "@/ui/BottomAction";
import { LoaderButton } from "@/ui/LoaderButton";
import { SafeArea } from "@/ui/SafeArea";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { useHeldScreen } from "./useHeldScreen";

interface HeldScreenProps {
  title: string;
  illustration: ReactNode;
  text: string;
  action: string;
  onAction: () => Promise<void>;
  isBusy?: boolean | undefined;
}

/** A blocking screen that says why the app can't be used and offers one action. */
export function HeldScreen({
  title,
  illustration,
  text,
  action,
  onAction,
  isBusy,
}: HeldScreenProps) {
  useHeldScreen();
  return (
    <SafeArea
      className="bg-background"
      bottomAction={
        <BottomAction>
          <LoaderButton size="lg" loading={isBusy} onPress={() => void onAction()}>
            <Text>{action}</Text>
          </LoaderButton>
        </BottomAction>
      }
    >
      <View className="flex-1 px-4 pt-8">
        <ThemedText role="heading" type="Heading/MD/Semi-bold" className="text-center">
          {title}
        </ThemedText>
        <View className="flex-1 items-center justify-center gap-8 py-6">
          {illustration}
          <ThemedText className="text-center text-neutral-600">{text}</ThemedText>
        </View>
      </View>
    </SafeArea>
  );
}
