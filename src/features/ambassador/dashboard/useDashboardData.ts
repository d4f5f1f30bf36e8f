import { useProfile } from "@/core/profile";
import type { AmbassadorProfile } from "../model";
import { useMyDashboardSummary } from "../queries";
import type { DashboardTimeRange } from "../timeRange";
import { statsFor, type DashboardStats } from "./stats";

export interface DashboardData {
  displayName: string;
  profile: AmbassadorProfile | null;
  inviteCode: string;
  stats: DashboardStats;
  isLoading: boolean;
}

/**
 * What the dashboard shows for a time range. Without a summary all figures are zero, so a screen
 * first makes sure that `useMyDashboardSummary` has an answer.
 */
export function useDashboardData(range: DashboardTimeRange): DashboardData {
  const { data: summary = null, isLoading } = useMyDashboardSummary();
  const { profile: user } = useProfile();
  const profile = summary?.overview.profile ?? null;
  return {
    displayName: user?.username ?? user?.firstName ?? "",
    profile,
    inviteCode: profile?.inviteCode ?? "",
    stats: statsFor(range, summary),
    isLoading,
  };
}
