import { useQueryClient } from "@tanstack/react-query";
import { useCallback } from "react";
import { keyService } from "@/core/keys/keyService";
import { logger } from "@/core/logger";
import { clearUserQueries } from "@/core/queryClient";
import { logoutManager } from "./logoutManager";
import { usePushNotification } from "./push/PushNotificationProvider";

/** Returns the app's sign-out function, which never rejects. */
export function useLogout() {
  const { unregister } = usePushNotification();
  const queryClient = useQueryClient();
  return useCallback(async () => {
    try {
      await logoutManager.logout({
        unregisterPush: unregister,
        clearTurnkeySession: () => keyService.clearSession(),
        clearQueryCache: () => clearUserQueries(queryClient),
      });
    } catch (error) {
      logger.error("Logout failed", error);
    }
  }, [unregister, queryClient]);
}
