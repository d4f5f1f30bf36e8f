import { useForceUpdate } from "./useForceUpdate";
import { useOtaUpdate } from "./useOtaUpdate";

/** Both ways in which the app grows old. New code is fetched only for a version that may still run. */
export function useAppUpdate() {
  const forceUpdate = useForceUpdate();
  const { status, isForceUpdateRequired, isLoading } = forceUpdate;
  const otaUpdate = useOtaUpdate({ enabled: status === "not_required" || status === "error" });
  return { forceUpdate, otaUpdate, isForceUpdateRequired, isCheckingForceUpdate: isLoading };
}
