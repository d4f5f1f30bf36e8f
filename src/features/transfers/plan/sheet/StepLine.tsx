import { View } from "react-native";
import { cn } from "@/core/classNames";
import { useTranslation } from "@/i18n/i18n";
import { CheckCircleFill } from "@/ui/icons/checkCircleFill";
import { CloseCircleFill } from "@/ui/icons/closeCircleFill";
import { SpinnerCircle } from "@/ui/icons/spinnerCircle";
import { Spinner } from "@/ui/Spinner";
import { ThemedText } from "@/ui/ThemedText";
import type { TransferPlanStepStatus } from "../model";

export interface StepRow {
  label: string;
  info?: string | undefined;
  status: TransferPlanStepStatus;
}

const isStepCompleted = (status: TransferPlanStepStatus) =>
  status === "CONFIRMED" || status === "READY";

/** The steps of a plan, one below the other. */
export function StepLine({
  steps,
  currentStepIndex = -1,
}: {
  steps: StepRow[];
  currentStepIndex?: number | undefined;
}) {
  return (
    <View className="rounded-2xl bg-neutral-100 p-4">
      {steps.map((step, index) => (
        <StepLineItem
          key={index}
          {...step}
          isCurrentStep={index === currentStepIndex}
          showConnector={index < steps.length - 1}
        />
      ))}
    </View>
  );
}

interface StepLineItemProps extends StepRow {
  isCurrentStep?: boolean | undefined;
  /** Draws the line to the next step. */
  showConnector?: boolean | undefined;
}

export function StepLineItem({
  label,
  info,
  status,
  isCurrentStep = false,
  showConnector = false,
}: StepLineItemProps) {
  const isBegun = status === "SUBMITTED" || isStepCompleted(status);
  const colour = isBegun ? "text-neutral-900" : "text-neutral-700";
  return (
    <View>
      <View className="flex-row items-center gap-3">
        <StepIcon status={status} isCurrentStep={isCurrentStep} />
        <ThemedText
          type={isCurrentStep || isBegun ? "Body/SM/Semi-bold" : "Body/SM/Regular"}
          className={cn("flex-1", status === "FAILED" ? "text-error-700" : colour)}
        >
          {label}
        </ThemedText>
      </View>
      {(!!info || showConnector) && (
        <View className="flex-row gap-3">
          <View className="items-center py-1" style={{ width: 21 }}>
            {showConnector && (
              <View
                className={cn(
                  "flex-1 rounded-full",
                  isStepCompleted(status) ? "bg-neutral-900" : "bg-neutral-300",
                )}
                style={{ width: 1.5, minHeight: 8 }}
              />
            )}
          </View>
          <View className="min-h-8 flex-1 pb-3">
            {!!info && (
              <ThemedText type="Body/XSM/Regular" className="text-neutral-700">
                {info}
              </ThemedText>
            )}
          </View>
        </View>
      )}
    </View>
  );
}

/** The icons have padding, so this size matches the 20-point empty circle. */
const size = 25;

function StepIcon({
  status,
  isCurrentStep,
}: {
  status: TransferPlanStepStatus;
  isCurrentStep: boolean;
}) {
  const { t } = useTranslation();
  if (status === "SUBMITTED" || (isCurrentStep && status === "PENDING")) {
    return (
      <Spinner iconComponent={SpinnerCircle} easing="ease-in-out" size={size} className="size-5" />
    );
  }
  const [name, drawing] = isStepCompleted(status)
    ? ([
        "done",
        <CheckCircleFill width={size} height={size} className="text-neutral-900" />,
      ] as const)
    : status === "FAILED"
      ? ([
          "failed",
          <CloseCircleFill width={size} height={size} className="text-error-500" />,
        ] as const)
      : ([
          "waiting",
          <View className="size-5 rounded-full border-2 border-neutral-400" />,
        ] as const);
  return (
    <View
      role="img"
      aria-label={t(`transferPlan.progress.stepStatus.${name}`)}
      className="size-5 items-center justify-center"
    >
      {drawing}
    </View>
  );
}
