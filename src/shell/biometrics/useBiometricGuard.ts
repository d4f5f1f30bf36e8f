import { useAtomValue } from "jotai";
import { useCallback } from "react";
import { isBiometricEnabledAtom } from "./atoms";
import { biometricService, type BiometricTarget } from "./biometricService";
import { useBiometricOperations } from "./useBiometricAuth";

/**
 * Guards a sensitive action: continue only when `guard` resolves to true. It does so without a prompt
 * when biometrics are switched off or the device has none. It resolves to false when the settings or
 * the device's capability can't be read.
 */
export function useBiometricGuard() {
  const { authenticateForTarget, refreshCapability } = useBiometricOperations();
  const isEnabled = useAtomValue(isBiometricEnabledAtom);

  const guard = useCallback(
    async (target: BiometricTarget = "transaction_confirm"): Promise<boolean> => {
      try {
        if (!(await biometricService.requireSettings()).enabled) return true;
        const { hasHardware, isEnrolled } =
          biometricService.getCapability() ?? (await refreshCapability());
        if (!hasHardware || !isEnrolled) return true;
      } catch {
        return false;
      }
      return (await authenticateForTarget(target)).success;
    },
    [authenticateForTarget, refreshCapability],
  );

  return { guard, isEnabled };
}
