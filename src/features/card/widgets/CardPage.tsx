import { type ReactNode } from "react";
import { View } from "react-native";
import { BottomAction } from "@/ui/BottomAction";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { SafeArea } from "@/ui/SafeArea";
import { ThemedText } from "@/ui/ThemedText";

interface CardPageProps {
  title: string;
  description?: string | undefined;
  /** Pinned to the bottom, and to the keyboard while that is open. */
  action: ReactNode;
  children: ReactNode;
}

/** A form under a large title, for titles that are too long to stand beside the back button. */
export function CardPage({ title, description, action, children }: CardPageProps) {
  return (
    <SafeArea
      className="bg-background"
      keyboardAwareScroll
      header={<NavigationHeader type="back" />}
      bottomAction={<BottomAction>{action}</BottomAction>}
    >
      <View className="gap-6 px-4 pb-6 pt-4">
        <View className="gap-2">
          <ThemedText role="heading" type="Heading/MD/Semi-bold" className="text-neutral-900">
            {title}
          </ThemedText>
          {!!description && (
            <ThemedText className="leading-6 text-neutral-600">{description}</ThemedText>
          )}
        </View>
        {children}
      </View>
    </SafeArea>
  );
}
