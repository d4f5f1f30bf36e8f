import { router } from "expo-router";
import { type ReactNode } from "react";
import { View } from "react-native";
import type { IdType } from "@/features/card/applicationRecord/model";
import {
  backExceptions,
  numberOf,
  pageBefore,
  totalSteps,
  type Step,
} from "@/features/card/applicationRecord/steps";
import { BottomAction } from "@/ui/BottomAction";
import { GoBackButton } from "@/ui/GoBackButton";
import { SafeArea } from "@/ui/SafeArea";
import { ThemedText } from "@/ui/ThemedText";
import { CloseButton } from "./CloseButton";
import { ProgressIndicator } from "./ProgressIndicator";

interface StepPageProps {
  /** Gives the way back and the progress bar, which a page without a step brings itself or leaves out. */
  step?: Step;
  /** Chooses between the pages that may lie before the selfie. */
  idType?: IdType | undefined;
  progress?: { current: number; total: number } | undefined;
  back?: ReactNode;
  title?: string;
  description?: string;
  /** Pinned to the bottom, and to the keyboard while that is open. */
  action: ReactNode;
  children: ReactNode;
}

/** The frame that the application's pages share. */
export function StepPage({
  step,
  idType,
  progress = step && { current: numberOf(step), total: totalSteps },
  back = step && <BackButton step={step} idType={idType} />,
  title,
  description,
  action,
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
          {progress && (
            <ProgressIndicator totalSteps={progress.total} currentStep={progress.current} />
          )}
        </View>
      }
      bottomAction={<BottomAction>{action}</BottomAction>}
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

function BackButton({ step, idType }: { step: Step; idType: IdType | undefined }) {
  const exception = backExceptions[step];
  if (exception === "hidden") return null;
  // After a resume the earlier page is not in the stack; `dismissTo` then puts it in this page's place.
  const goBack = () => router.dismissTo(pageBefore(step, idType));
  return <GoBackButton disabled={exception === "disabled"} onPress={goBack} />;
}
