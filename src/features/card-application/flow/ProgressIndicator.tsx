import { View } from "react-native";
import { cn } from "@/core/classNames";
import { useTranslation } from "@/i18n/i18n";

interface ProgressIndicatorProps {
  totalSteps: number;
  currentStep: number;
  className?: string | undefined;
}

export function ProgressIndicator({ totalSteps, currentStep, className }: ProgressIndicatorProps) {
  const { t } = useTranslation();
  return (
    <View
      accessible
      role="progressbar"
      aria-label={t("cardApplication.common.step", { current: currentStep, total: totalSteps })}
      className={cn("flex-row gap-1", className)}
    >
      {Array.from({ length: totalSteps }, (_, index) => (
        <View
          key={index}
          className={cn(
            "h-1 flex-1 rounded-full",
            index < currentStep ? "bg-success-500" : "bg-neutral-200",
          )}
        />
      ))}
    </View>
  );
}
