import { router, type Href } from "expo-router";
import { type ReactNode } from "react";
import { View } from "react-native";
import { totalSteps } from "@/features/card/application/model";
import { BottomAction } from "@/ui/BottomAction";
import { GoBackButton } from "@/ui/GoBackButton";
import { SafeArea } from "@/ui/SafeArea";
import { ThemedText } from "@/ui/ThemedText";
import { CloseButton } from "./CloseButton";
import { ProgressIndicator } from "./ProgressIndicator";

interface StepPageProps {
  /** The number on the progress bar. Without one there is no bar. */
  step?: number;
  stepCount?: number;
  back?: ReactNode;
  title?: string;
  description?: string;
  /** Pinned to the bottom, and to the keyboard while that is open. */
  action: ReactNode;
  /** Why the button is disabled, when the cause is not the user's own input. */
  reason?: string | undefined;
  children: ReactNode;
}

/** The frame that the application's pages share. */
export function StepPage({
  step,
  stepCount = totalSteps,
  back,
  title,
  description,
  action,
  reason,
  children,
}: StepPageProps) {
  return (
    <SafeArea
      className="bg-background"
      keyboardAwareScroll
      header={
        <View className="gap-2 px-4 pb-2">
          <View className="h-14 flex-row items-center">
            {back}
            <CloseButton />
          </View>
          {!!step && <ProgressIndicator totalSteps={stepCount} currentStep={step} />}
        </View>
      }
      bottomAction={<BottomAction reason={reason}>{action}</BottomAction>}
    >
      <View className="grow gap-6 p-4">
        {!!title && (
          <View className="gap-2">
            <ThemedText role="heading" type="Heading/SM/Semi-bold" className="text-neutral-900">
              {title}
            </ThemedText>
            {!!description && (
              <ThemedText className="leading-6 text-neutral-600">{description}</ThemedText>
            )}
          </View>
        )}
        {children}
      </View>
    </SafeArea>
  );
}

/** After a resume the earlier page is not in the stack; `dismissTo` then puts it in this page's place. */
export const BackTo = ({ route }: { route: Href }) => (
  <GoBackButton onPress={() => router.dismissTo(route)} />
);
