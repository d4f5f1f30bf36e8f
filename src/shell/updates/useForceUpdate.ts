import { useEffect, useMemo, useRef } from "react";
import { analyticsService } from "@/core/analytics/analyticsService";
import { rawMessageOf } from "@/core/api/errors";
import { checkForceUpdateRequired, getCurrentPlatform } from "@/core/appVersion";
import { useOpenGate } from "../useGateScreen";
import { useAppVersionConfig } from "./appUpdateService";
import { reportForceUpdate } from "./forceUpdate";

type ForceUpdateStatus = "idle" | "checking" | "not_required" | "required" | "error";

/** Compares this version with the backend's minimum. `result` is null until that is known, or if there is none. */
export function useVersionCheck(enabled = true) {
  const { data, error, isLoading } = useAppVersionConfig(enabled);
  const result = useMemo(() => {
    const entry = data?.[getCurrentPlatform()];
    return entry ? checkForceUpdateRequired(entry) : null;
  }, [data]);
  return { data, error, isLoading, result };
}

/** Shows the forced-update screen for as long as the backend no longer serves this version. */
export function useForceUpdate({ enabled = true } = {}) {
  const { data, error, isLoading, result } = useVersionCheck(enabled);

  let status: ForceUpdateStatus = "idle";
  if (!enabled) status = "not_required";
  else if (isLoading) status = "checking";
  else if (error) status = "error";
  else if (data) status = result?.isRequired ? "required" : "not_required";

  useEffect(() => {
    if (!enabled || !error) return;
    const message = rawMessageOf(error, "Unknown error");
    analyticsService.logError("force_update_check_failed", { error: message });
  }, [enabled, error]);

  const isForceUpdateRequired = status === "required";
  // The screen follows the last answer, so a refetch that fails does not lift it.
  const demand = enabled && result?.isRequired ? result : null;
  useOpenGate(
    demand !== null,
    { pathname: "/(modals)/force-update", params: { storeUrl: demand?.storeUrl } },
    ["/force-update"],
  );

  const reported = useRef(false);
  useEffect(() => {
    if (!demand || reported.current) return;
    reported.current = true;
    reportForceUpdate(demand);
  }, [demand]);

  return { status, result, isLoading, error, isForceUpdateRequired };
}
