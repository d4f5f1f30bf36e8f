import { useQuery } from "@tanstack/react-query";
import { fetchClient } from "@/core/api/client";

export interface HealthStatus {
  status: "ok" | "maintenance" | "unknown";
}

export const maintenanceQueryKey = ["maintenance-status"] as const;

export async function fetchMaintenanceStatus(): Promise<HealthStatus> {
  const { error } = await fetchClient.GET("/health", {
    headers: { accept: "application/json", "cache-control": "no-cache" },
  });
  if (!error) return { status: "ok" };
  const { status } = error as { status?: unknown };
  return { status: status === "maintenance" ? "maintenance" : "unknown" };
}

interface MaintenanceOptions {
  enabled?: boolean;
  polling?: boolean;
  maintenancePollIntervalMs?: number;
}

/** How the backend is. While it is being worked on, it is asked again and again. */
export function useMaintenance({
  enabled = true,
  polling = true,
  maintenancePollIntervalMs = 3000,
}: MaintenanceOptions = {}) {
  const { data, isLoading, isFetching, error, refetch } = useQuery({
    queryKey: maintenanceQueryKey,
    queryFn: fetchMaintenanceStatus,
    enabled,
    retry: false,
    staleTime: 0,
    gcTime: 300_000,
    refetchInterval: ({ state }) =>
      polling && state.data?.status === "maintenance" && maintenancePollIntervalMs,
  });
  const status = data?.status ?? "unknown";
  return { status, isMaintenance: status === "maintenance", isLoading, isFetching, error, refetch };
}
