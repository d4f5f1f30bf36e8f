import type { ReactNode } from "react";
import { View } from "react-native";
import { BottomAction } from "@/ui/BottomAction";
import { LoaderButton } from "@/ui/LoaderButton";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { SafeArea } from "@/ui/SafeArea";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";

interface PageProps {
  title?: string;
  /** Replaces going back one screen. */
  onBack?: () => void;
  children: ReactNode;
}

/** A screen of white settings groups on a grey ground. */
export function SettingsPage({ title, onBack, children }: PageProps) {
  return (
    <SafeArea
      className="bg-neutral-100"
      header={<NavigationHeader type="back" title={title} onPress={onBack} />}
    >
      <View className="gap-6 px-4 pb-6 pt-2">{children}</View>
    </SafeArea>
  );
}

interface FormPageProps extends PageProps {
  description: ReactNode;
  submit: { label: string; isEnabled: boolean; isLoading: boolean; onPress: () => unknown };
}

/** A white screen of inputs, with its one button pinned above the keyboard. */
export function FormPage({ title, onBack, description, submit, children }: FormPageProps) {
  return (
    <SafeArea
      className="bg-background"
      keyboardAwareScroll
      header={<NavigationHeader type="back" title={title} onPress={onBack} />}
      bottomAction={
        <BottomAction>
          <LoaderButton
            size="lg"
            disabled={!submit.isEnabled}
            loading={submit.isLoading}
            onPress={() => void submit.onPress()}
          >
            <Text>{submit.label}</Text>
          </LoaderButton>
        </BottomAction>
      }
    >
      <View className="gap-6 px-4 py-2">
        <ThemedText className="leading-6 text-neutral-600">{description}</ThemedText>
        {children}
      </View>
    </SafeArea>
  );
}
