import type { ReactNode } from "react";
import { View } from "react-native";
import { handleOpenInBrowser } from "@/core/browser";
import { cn } from "@/core/classNames";
import { CopyButton } from "@/ui/CopyButton";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";

export function TxDetailInfoCard({ children }: { children: ReactNode }) {
  return <View className="px-4 py-2">{children}</View>;
}

export function SectionBand() {
  return <View className="h-2 bg-neutral-100" />;
}

interface TxDetailInfoRowProps {
  label: string;
  value: string | null | undefined;
  copyValue?: string | null | undefined;
  linkTo?: string | null | undefined;
}

/** A labelled fact. It draws nothing while it has no value. */
export function TxDetailInfoRow({ label, value, copyValue, linkTo }: TxDetailInfoRowProps) {
  if (!value && !copyValue) return null;
  const text = (
    <ThemedText
      type="Body/SM/Regular"
      className={cn("min-w-0 shrink text-right leading-5 text-neutral-900", linkTo && "underline")}
    >
      {value}
    </ThemedText>
  );
  return (
    <View className="flex-row items-start gap-6 py-3">
      <ThemedText type="Body/SM/Regular" className="leading-5 text-neutral-600">
        {label}
      </ThemedText>
      <View className="flex-1 flex-row items-start justify-end">
        {linkTo ? (
          <Pressable role="link" hitSlop={6} onPress={() => void handleOpenInBrowser(linkTo)}>
            {text}
          </Pressable>
        ) : (
          text
        )}
        {!!copyValue && (
          <CopyButton
            text={copyValue}
            position="bottom"
            className="-my-1.5 -mr-2 w-8 bg-transparent px-0"
            iconClassName="size-3.5 text-neutral-700"
          />
        )}
      </View>
    </View>
  );
}
