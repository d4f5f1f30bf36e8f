import { useRouter } from "expo-router";
import { useEffect, useMemo, useRef } from "react";
import { analyticsService } from "@/core/analytics/analyticsService";
import { errorMessage } from "@/core/api/errors";
import { checkForceUpdateRequired, getCurrentPlatform } from "@/core/appVersion";
import { useAppVersionConfig } from "./appUpdateService";
import { reportForceUpdate } from "./forceUpdate";

type ForceUpdateStatus = "idle" | "checking" | "not_required" | "required" | "error";

/** Demands an update, once per run, when the backend no longer serves this version. */
export function useForceUpdate({ enabled = true } = {}) {
  const router = useRouter();
  const { data, error, isLoading } = useAppVersionConfig(enabled);
  const result = useMemo(() => {
    const entry = data?.[getCurrentPlatform()];
    return entry ? checkForceUpdateRequired(entry) : null;
  }, [data]);

  let status: ForceUpdateStatus = "idle";
  if (!enabled) status = "not_required";
  else if (isLoading) status = "checking";
  else if (error) status = "error";
  else if (data) status = result?.isRequired ? "required" : "not_required";

  useEffect(() => {
    if (!enabled || !error) return;
    const message = errorMessage(error, "Unknown error");
    analyticsService.logError("force_update_check_failed", { error: message });
  }, [enabled, error]);

  const isForceUpdateRequired = status === "required";
  const demanded = useRef(false);
  useEffect(() => {
    if (!isForceUpdateRequired || !result || demanded.current) return;
    demanded.current = true;
    reportForceUpdate(result);
    router.push({ pathname: "/(modals)/force-update", params: { storeUrl: result.storeUrl } });
  }, [isForceUpdateRequired, result, router]);

  return { status, result, isLoading, error, isForceUpdateRequired };
}
