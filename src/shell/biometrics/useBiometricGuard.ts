import { useCallback } from "react";
import { biometricService, type BiometricTarget } from "./biometricService";
import { useBiometricAuth } from "./useBiometricAuth";

/**
 * Stands before whatever matters: go on only when `guard` gives true. It does so without asking when
 * the user hasn't switched biometrics on, or the device has none. When they are on but the device
 * can't say what it has, nobody passes.
 */
export function useBiometricGuard() {
  const { isEnabled, authenticateForTarget, refreshCapability } = useBiometricAuth();

  const guard = useCallback(
    async (target: BiometricTarget = "transaction_confirm"): Promise<boolean> => {
      await biometricService.ready().catch(() => {});
      if (!biometricService.getSettings()?.enabled) return true;
      try {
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
