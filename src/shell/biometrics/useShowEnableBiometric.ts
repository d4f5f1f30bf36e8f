import { useCallback } from "react";
import { useGlobalModal } from "@/ui/modal/modalStack";

/**
 * Returns a function that opens the sheet for enabling biometrics. It resolves when the sheet
 * closes, with true if they were enabled. `isCancelled` is checked after the sheet's code has
 * loaded.
 */
export function useShowEnableBiometric() {
  const { showBottomSheet } = useGlobalModal();
  return useCallback(
    async (onEnabled?: () => void, isCancelled?: () => boolean): Promise<boolean> => {
      const { EnableBiometricContent } = await import("./EnableBiometricContent");
      if (isCancelled?.()) return false;
      return new Promise((resolve) => {
        let enabled = false;
        showBottomSheet({
          component: EnableBiometricContent,
          props: {
            onEnabled: () => {
              enabled = true;
              onEnabled?.();
            },
          },
          options: {
            enableDynamicSizing: true,
            snapPoints: ["45%"],
            initialSnapIndex: 0,
            enablePanDownToClose: true,
            showHandle: false,
            onDismiss: () => resolve(enabled),
          },
        });
      });
    },
    [showBottomSheet],
  );
}
