import { useAtomValue } from "jotai";
import { useEffect, useRef } from "react";
import { analyticsService } from "@/core/analytics/analyticsService";
import { checkForUpdate, useUpdates, type AvailableUpdate } from "@/device/updates";
import { useGlobalModal } from "@/ui/modal/modalStack";
import { downloadOnce, isUpdatingByHandAtom } from "./otaController";

/** A failure also appears in `useUpdates`, from where the hook reports it. */
const ignoreFailure = () => {};

/**
 * The severity in the update's app configuration: "mandatory", "recommended" or "silent". Callers
 * treat any other value as silent.
 */
export function getOtaSeverity({ manifest }: AvailableUpdate): string {
  const { extra } = (manifest ?? {}) as {
    extra?: { expoClient?: { extra?: { updateSeverity?: string } } };
  };
  return extra?.expoClient?.extra?.updateSeverity || "silent";
}

/**
 * Checks once per run for an over-the-air update, downloads it, and prompts for a restart depending
 * on its severity.
 */
export function useOtaUpdate({ enabled = true } = {}) {
  const { showBottomSheet } = useGlobalModal();
  const {
    isUpdateAvailable,
    isDownloading,
    isRestarting,
    isUpdatePending,
    restartCount,
    checkError,
    downloadError,
    availableUpdate,
  } = useUpdates();

  const isAutomatic = !useAtomValue(isUpdatingByHandAtom) && enabled;

  const checked = useRef(false);
  useEffect(() => {
    if (!enabled || checked.current) return;
    checked.current = true;
    checkForUpdate().catch(ignoreFailure);
  }, [enabled]);

  useEffect(() => {
    if (isAutomatic && isUpdateAvailable) downloadOnce().catch(ignoreFailure);
  }, [isAutomatic, isUpdateAvailable]);

  const promptedFor = useRef<string>(undefined);
  useEffect(() => {
    const updateId = availableUpdate?.updateId;
    if (!isAutomatic || !isUpdatePending || !updateId || updateId === promptedFor.current) return;
    promptedFor.current = updateId;
    const severity = getOtaSeverity(availableUpdate);
    void analyticsService.logCustomEvent("ota_update_prompt_shown", { severity });
    if (severity !== "mandatory" && severity !== "recommended") return;
    const optional = severity === "recommended";
    // The sheet is loaded lazily because most runs never show it.
    void import("./OtaUpdateBottomSheet").then(({ OtaUpdateBottomSheet }) =>
      showBottomSheet({
        component: OtaUpdateBottomSheet,
        props: { severity },
        options: {
          enableDynamicSizing: true,
          initialSnapIndex: 0,
          hideCloseButton: !optional,
          enablePanDownToClose: optional,
          enableOverDrag: optional,
          outlivesUser: true,
        },
      }),
    );
  }, [isAutomatic, isUpdatePending, availableUpdate, showBottomSheet]);

  useEffect(() => {
    const report = (name: string, error: Error | undefined) =>
      error && analyticsService.logError(name, { error: error.message, restartCount });
    report("update_check_failed", checkError);
    report("update_download_failed", downloadError);
  }, [checkError, downloadError, restartCount]);

  return {
    isUpdateAvailable,
    isDownloading,
    isRestarting,
    isUpdatePending,
    checkError,
    downloadError,
  };
}
