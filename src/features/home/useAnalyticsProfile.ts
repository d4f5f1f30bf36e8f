import { useEffect } from "react";
import { analyticsService } from "@/core/analytics/analyticsService";
import { logger } from "@/core/logger";
import { useProfile } from "@/core/profile";

const log = logger.child({ screen: "HomeScreen" });

/** Keeps the user's properties at the analytics service in step with their profile. */
export function useAnalyticsProfile() {
  const { profile } = useProfile();
  useEffect(() => {
    if (!profile) return;
    const { email, username } = profile;
    if (email && username) {
      analyticsService.setUserProperties({ $email: email, $name: username, login_method: "email" });
    } else {
      log.warn("Analytics initialization failed: missing profile email or username or user id");
    }
  }, [profile]);
}
