import { router } from "expo-router";
import { useEffect, useState } from "react";
import { useAnalytics } from "@/core/analytics/useAnalytics";
import { sleep } from "@/core/async";
import { logger } from "@/core/logger";
import { tokenManager } from "@/core/session/tokenManager";
import { RushMissionModal } from "@/features/earn/vault/RushMissionModal";

const log = logger.child({ screen: "HomeScreen" });

/** Offers the vault mission to a user who has just signed up. */
export function NewUserMission() {
  const analytics = useAnalytics();
  const [visible, setVisible] = useState(false);
  const [loading, setLoading] = useState(false);

  useEffect(() => {
    if (!tokenManager.getCredentials()?.isNewUser) return;
    setVisible(true);
    log.info("Showing rush mission modal to new user", { isNewUser: true });
  }, []);

  async function activate() {
    setLoading(true);
    try {
      log.info("Activating rush mission");
      analytics.logUserAction("rush_mission_activated", { location: "home_screen" });
      await sleep(500);
      setVisible(false);
      router.push("/earn/vault-mission");
      analytics.logUserAction("vault_mission_page_viewed", { from: "rush_mission_modal" });
    } catch (error) {
      log.error("Error activating rush mission", { error });
    }
    setLoading(false);
  }

  return (
    <RushMissionModal
      visible={visible}
      loading={loading}
      onClose={() => setVisible(false)}
      onActivate={activate}
    />
  );
}
