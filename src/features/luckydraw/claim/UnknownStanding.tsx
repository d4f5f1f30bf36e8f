import { ErrorState } from "@/ui/ErrorState";
import { useGetUserClaimStatus } from "../queries";
import { ActionButton } from "./ActionButton";

/** Stands for the main action, which depends on the viewer's standing, until that is read. */
export function UnknownStanding({ shareCode, label }: { shareCode: string; label: string }) {
  const { isError, refetch } = useGetUserClaimStatus(shareCode);
  if (isError) return <ErrorState className="py-0" onRetry={() => refetch()} />;
  return <ActionButton label={label} loading />;
}
