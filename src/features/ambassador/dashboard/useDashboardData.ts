import { useProfile } from "@/core/profile";
import type { AmbassadorProfile } from "../model";
import { useMyDashboardSummary } from "../queries";
import type { DashboardTimeRange } from "../timeRange";
import { statsFor, type DashboardStats } from "./stats";

interface DashboardData {
  displayName: string;
  profile: AmbassadorProfile | undefined;
  inviteCode: string;
  stats: DashboardStats;
  isLoading: boolean;
}

export function useDashboardData(range: DashboardTimeRange): DashboardData {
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
