import { router } from "expo-router";
import { analyticsService } from "@/core/analytics/analyticsService";
import { TASK_EVENTS } from "@/core/events";
import { logger } from "@/core/logger";
import { tokenManager } from "@/core/session/tokenManager";
import { taskManager } from "@/core/tasks/taskManager";
import { rememberNewcomer } from "./newcomer";

interface LoginResult {
  accessToken: string;
  refreshToken: string;
  /** Seconds. */
  expiresIn: number;
  tokenType: string;
  userId: string;
  username: string | undefined;
  isNewUser: boolean;
  organizationId: string | undefined;
  /** As the user typed it. */
  email: string;
}

/**
 * Stores the session and navigates on. A failure is logged, and the user stays on the current
 * screen.
 */
export async function handleLoginSuccess({ email, username, ...credential }: LoginResult) {
  const { userId, isNewUser } = credential;
  try {
    await tokenManager.setCredentials(credential);

    analyticsService.setUserId(userId);
    analyticsService.setUserProperties({
      $email: email,
      $name: username ?? "",
      login_method: "email",
      is_new_user: String(isNewUser),
    });
    analyticsService.logAuthEvent("login", "email", { success: true });

    const timestamp = new Date().toISOString();
    taskManager.eventEmitter.emit(TASK_EVENTS.UserLogin, {
      userId,
      isNewUser,
      timestamp,
      source: "auth_system",
    });
    if (!isNewUser) return router.replace("/home");

    void rememberNewcomer(userId);
    void analyticsService.logCustomEvent("create_user_success", { userId, username, timestamp });
    taskManager.eventEmitter.emit(TASK_EVENTS.DownloadAppCompleted, {
      userId,
      timestamp,
      source: "first_login",
    });
    router.replace("/(auth)/account-setup");
  } catch (error) {
    logger.error("Failed to process login success", error);
  }
}
