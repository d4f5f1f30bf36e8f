import { useForceUpdate } from "./useForceUpdate";
import { useOtaUpdate } from "./useOtaUpdate";

/** Runs the forced-update check, then the over-the-air check if this version may still run. */
export function useAppUpdate() {
  const forceUpdate = useForceUpdate();
  const { status, isForceUpdateRequired, isLoading } = forceUpdate;
  const otaUpdate = useOtaUpdate({ enabled: status === "not_required" || status === "error" });
  return { forceUpdate, otaUpdate, isForceUpdateRequired, isCheckingForceUpdate: isLoading };
}
