import { CheckCircleFill } from "@/ui/icons/checkCircleFill";
import { ChevronRight } from "@/ui/icons/chevronRight";
import { CloseCircleFill } from "@/ui/icons/closeCircleFill";
import { SpinnerCircle } from "@/ui/icons/spinnerCircle";
import { Pressable } from "@/ui/Pressable";
import { Spinner } from "@/ui/Spinner";
import { BoxShadow } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

export type TransferPlanBannerStatus = "in_progress" | "failed" | "success";

interface TransferPlanBannerItemProps {
  status: TransferPlanBannerStatus;
  text: string;
  onPress: () => void;
}

/** A one-line status of a move that opens its sheet. */
export function TransferPlanBannerItem({ status, text, onPress }: TransferPlanBannerItemProps) {
  return (
    <Pressable
      role="button"
      onPress={onPress}
      style={BoxShadow.xs}
      className="h-[60px] flex-row items-center gap-3 rounded-2xl bg-white px-4 active:opacity-80"
    >
      <StatusIcon status={status} />
      <ThemedText type="Body/SM/Semi-bold" numberOfLines={1} className="flex-1 text-neutral-900">
        {text}
      </ThemedText>
      <ChevronRight width={12} height={12} strokeWidth={3} className="text-neutral-500" />
    </Pressable>
  );
}

function StatusIcon({ status }: { status: TransferPlanBannerStatus }) {
  switch (status) {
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
