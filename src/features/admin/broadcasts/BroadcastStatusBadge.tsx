import { StatusBadge, type Tone } from "../kit/StatusBadge";

const tones: Partial<Record<string, Tone>> = {
  PENDING: "warning",
  COMPLETED: "success",
  CANCELLED: "error",
};

export const BroadcastStatusBadge = ({ status }: { status: string }) => (
  <StatusBadge status={status} tone={tones[status] ?? "info"} />
);
