import { useEffect, useRef } from "react";
import { logger } from "@/core/logger";
import { biometricService } from "./biometricService";
import { useShowEnableBiometric } from "./useShowEnableBiometric";

const log = logger.child({ screen: "AppLayout" });

/** Offers a signed-in user to switch biometrics on, until they have chosen once. */
export function useBiometricOffer(isAuthenticated: boolean) {
  const showEnableBiometric = useShowEnableBiometric();
  const offered = useRef(false);

  useEffect(() => {
    if (!isAuthenticated) return;
    const offer = async () => {
      await biometricService.ready();
      const capability = biometricService.getCapability();
      const settings = biometricService.getSettings();
      if (!capability?.hasHardware || !capability.isEnrolled) return;
      if (settings?.enabled || settings?.dismissed || offered.current) return;
      offered.current = true;
      if (!(await showEnableBiometric())) await biometricService.setDismissed();
    };
    offer().catch((error: unknown) => log.warn("Biometric prompt failed", error));
  }, [isAuthenticated, showEnableBiometric]);
}
