import { useEffect, useRef } from "react";
import { logger } from "@/core/logger";
import { biometricService } from "./biometricService";
import { useShowEnableBiometric } from "./useShowEnableBiometric";

const log = logger.child({ screen: "AppLayout" });

/** Offers a signed-in user to enable biometrics, unless they have accepted or declined before. */
export function useBiometricOffer(isAuthenticated: boolean) {
  const showEnableBiometric = useShowEnableBiometric();
  const offered = useRef(false);

  useEffect(() => {
    if (!isAuthenticated) return undefined;
    // The session may end during any of the waits below.
    let isCancelled = false;
    const offer = async () => {
      await biometricService.ready();
      const { enabled, dismissed } = await biometricService.requireSettings();
      const capability = biometricService.getCapability();
      if (!capability?.hasHardware || !capability.isEnrolled) return;
      if (enabled || dismissed || offered.current || isCancelled) return;
      offered.current = true;
      const accepted = await showEnableBiometric(undefined, () => isCancelled);
      if (!accepted && !isCancelled) await biometricService.setDismissed();
    };
    offer().catch((error: unknown) => log.warn("Biometric prompt failed", error));
    return () => void (isCancelled = true);
  }, [isAuthenticated, showEnableBiometric]);
}
