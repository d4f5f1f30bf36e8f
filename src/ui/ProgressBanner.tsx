import { View } from "react-native";
import { cn } from "@/core/classNames";
import { CheckCircleFill } from "./icons/checkCircleFill";
import { ChevronRight } from "./icons/chevronRight";
import { CloseCircleFill } from "./icons/closeCircleFill";
import { IcInfoFill } from "./icons/icInfoFill";
import { SpinnerCircle } from "./icons/spinnerCircle";
import { Pressable } from "./Pressable";
import { Spinner } from "./Spinner";
import { BoxShadow } from "./theme";
import { ThemedText } from "./ThemedText";

export type ProgressStatus = "waiting" | "in_progress" | "failed" | "success";

export interface ProgressBannerProps {
  status: ProgressStatus;
  text: string;
  /** A second line. */
  detail?: string | undefined;
  onPress: () => void;
  className?: string | undefined;
}

const line = { numberOfLines: 1, maxFontSizeMultiplier: 1.5 };

/** A row that tells how an operation stands and leads to it. */
export function ProgressBanner({ status, text, detail, onPress, className }: ProgressBannerProps) {
  return (
    <Pressable
      role="button"
      onPress={onPress}
      style={BoxShadow.xs}
      className={cn(
        "h-[60px] flex-row items-center gap-3 rounded-2xl bg-white px-4 active:opacity-80",
        className,
      )}
    >
      <StatusIcon status={status} />
      <View className="flex-1">
        <ThemedText {...line} type="Body/SM/Semi-bold" className="text-neutral-900">
          {text}
        </ThemedText>
        {!!detail && (
          <ThemedText {...line} type="Body/XSM/Regular" className="text-neutral-600">
            {detail}
          </ThemedText>
        )}
      </View>
      <ChevronRight width={12} height={12} strokeWidth={3} className="text-neutral-500" />
    </Pressable>
  );
}

function StatusIcon({ status }: { status: ProgressStatus }) {
  switch (status) {
    case "waiting":
      return <IcInfoFill width={20} height={20} className="text-neutral-500" />;
    case "in_progress":
      return <Spinner iconComponent={SpinnerCircle} easing="ease-in-out" size={20} />;
    case "failed":
      return <CloseCircleFill width={20} height={20} className="text-error-500" />;
    case "success":
      return <CheckCircleFill width={20} height={20} className="text-success-500" />;
    default:
      return null;
  }
}
