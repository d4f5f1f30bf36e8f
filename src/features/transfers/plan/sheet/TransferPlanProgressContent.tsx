import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { LoaderButton } from "@/ui/LoaderButton";
import { SheetFooter } from "@/ui/modal/SheetFooter";
import { SpokenText } from "@/ui/SpokenText";
import { Text } from "@/ui/Text";
import { hasNotLeft, isPlanOver, type TransferPlan } from "../model";
import { statusTextOf, stepRowsOf } from "./progressTexts";
import { StepLine } from "./StepLine";

interface TransferPlanProgressContentProps {
  plan: TransferPlan;
  onDismiss: () => void;
  /** Absent when there is nothing to retry. */
  onRetry?: (() => void) | undefined;
  isExecuting?: boolean | undefined;
  /** The device's last attempt failed, which the backend doesn't know. */
  hasFailed?: boolean | undefined;
  currentStepIndex?: number | undefined;
}

/** Shows a move's progress, with Retry and Dismiss where they apply. */
export function TransferPlanProgressContent({
  plan,
  onDismiss,
  onRetry,
  isExecuting = false,
  hasFailed = false,
  currentStepIndex = -1,
}: TransferPlanProgressContentProps) {
  const { t } = useTranslation();
  const isStopped = plan.status === "FAILED" || plan.status === "EXPIRED" || hasFailed;
  const canRetry = isStopped && onRetry !== undefined;
  // A move that can't be paid any more would otherwise hold up all others until it expires.
  const canDismiss = isPlanOver(plan) || (hasFailed && !isExecuting && hasNotLeft(plan));
  return (
    <View style={{ minHeight: 240 }}>
      <View className="gap-4">
        <StepLine steps={stepRowsOf(plan, t)} currentStepIndex={currentStepIndex} />
        <SpokenText
          role="status"
          type="Body/SM/Regular"
          className="px-2 text-center leading-5 text-neutral-700"
        >
          {statusTextOf(plan, { isExecuting, hasFailed }, t)}
        </SpokenText>
      </View>
      {(canRetry || canDismiss) && (
        <SheetFooter>
          {canRetry && (
            <LoaderButton
              size="lg"
              className="bg-neutral-900"
              loading={isExecuting}
              onPress={onRetry}
            >
              <Text>{t("transferPlan.progress.retry")}</Text>
            </LoaderButton>
          )}
          {canDismiss && (
            <Button size="lg" className="bg-neutral-900" onPress={onDismiss}>
              <Text>{t("transferPlan.progress.dismiss")}</Text>
            </Button>
          )}
        </SheetFooter>
      )}
    </View>
  );
}
