import { useProfile } from "@/core/profile";
import { useMyDashboardSummary } from "../queries";
import type { DashboardTimeRange } from "../timeRange";
import { statsFor } from "./stats";

export function useDashboardData(range: DashboardTimeRange) {
  const { data: summary, isLoading } = useMyDashboardSummary();
  const { profile: user } = useProfile();
  const profile = summary?.overview.profile;
  return {
    displayName: user?.username ?? user?.firstName ?? "",
    profile,
    inviteCode: profile?.inviteCode ?? "",
    stats: statsFor(range, summary),
    isLoading,
  };
}
