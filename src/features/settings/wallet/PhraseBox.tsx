import type { ReactNode } from "react";
import { View } from "react-native";
import { CopyButton } from "@/ui/CopyButton";
import type { BottomSheetOptions } from "@/ui/modal/modalStack";
import { MonoText } from "@/ui/MonoText";
import { Spinner } from "@/ui/Spinner";
import { ThemedText } from "@/ui/ThemedText";
import type { SeedPhraseState } from "./useSeedPhrase";

const mask = "•".repeat(100);

export const phraseSheetOptions: BottomSheetOptions = {
  snapPoints: ["90%"],
  enableDynamicSizing: true,
  initialSnapIndex: 0,
  enablePanDownToClose: true,
};

interface PhraseBoxProps {
  label: string;
  right?: ReactNode;
  children: ReactNode;
}

export function PhraseBox({ label, right, children }: PhraseBoxProps) {
  return (
    <View className="gap-2 rounded-2xl bg-neutral-100 p-4">
      <View className="flex-row items-center justify-between">
        <ThemedText type="Body/SM/Semi-bold" className="text-neutral-700">
          {label}
        </ThemedText>
        {right}
      </View>
      {children}
    </View>
  );
}

/** The phrase or its mask, or why there is neither. */
export function Phrase({ state, isRevealed }: { state: SeedPhraseState; isRevealed: boolean }) {
  const { seedPhrase, isLoading, error } = state;
  let content: ReactNode;
  if (isLoading) content = <Spinner size={20} className="my-auto self-center" />;
  else if (error) {
    content = (
      <ThemedText role="alert" type="Body/SM/Regular" className="text-error-700">
        {error.message}
      </ThemedText>
    );
  } else {
    const shown = isRevealed ? seedPhrase : undefined;
    content = (
      <MonoText size={15} aria-hidden={!shown} className="text-neutral-900">
        {shown ?? mask}
      </MonoText>
    );
  }
  return <View className="min-h-[68px]">{content}</View>;
}

export function CopyPhrase({ phrase, label }: { phrase: string; label?: string }) {
  return (
    <View className="flex-row items-center justify-end gap-2">
      {!!label && (
        <ThemedText aria-hidden type="Body/SM/Regular" className="text-neutral-700">
          {label}
        </ThemedText>
      )}
      <CopyButton text={phrase} clearAfterSeconds={45} />
    </View>
  );
}
