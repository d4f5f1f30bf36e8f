import { ProgressBanner, type ProgressStatus } from "@/ui/ProgressBanner";

export type TransferPlanBannerStatus = ProgressStatus;

interface TransferPlanBannerItemProps {
  status: TransferPlanBannerStatus;
  text: string;
  onPress: () => void;
}

/** A one-line status of a move that opens its sheet. */
export const TransferPlanBannerItem = (props: TransferPlanBannerItemProps) => (
  <ProgressBanner {...props} />
);
