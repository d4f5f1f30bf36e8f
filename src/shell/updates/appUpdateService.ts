import { useQuery } from "@tanstack/react-query";
import { fetchClient } from "@/core/api/client";
import { unwrapData } from "@/core/api/unwrap";
import { type PlatformVersion } from "@/core/appVersion";
import { logger } from "@/core/logger";
import { outlivesUser } from "@/core/queryClient";

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /api/config/app-version": { data: AppVersionConfig };
  }
}

/** Keyed by the platform names of `getCurrentPlatform`. */
export type AppVersionConfig = Record<string, PlatformVersion | undefined>;

const log = logger.child({ service: "AppUpdateService" });

export const appUpdateKeys = {
  all: ["appUpdate"] as const,
  version: () => [...appUpdateKeys.all, "version"] as const,
};

export const appUpdateService = {
  async getAppVersion(): Promise<AppVersionConfig> {
    const reply = await fetchClient.GET("/api/config/app-version");
    if (reply.error) log.error("Failed to get app version config", reply.error);
    return unwrapData(reply, "No data returned from getAppVersion");
  },
};

/** Refetched on every return to the foreground, so that a running app notices a raised minimum. */
export const useAppVersionConfig = (enabled = true) =>
  useQuery({
    queryKey: appUpdateKeys.version(),
    queryFn: () => appUpdateService.getAppVersion(),
    enabled,
    staleTime: 0,
    gcTime: 86_400_000,
    refetchOnMount: "always",
    refetchOnWindowFocus: "always",
    refetchOnReconnect: "always",
    retry: 2,
    retryDelay: 1000,
    meta: outlivesUser,
  });
