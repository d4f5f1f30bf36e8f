import { QueryClientProvider } from "@tanstack/react-query";
import { Provider as AtomProvider } from "jotai";
import { useEffect, type ReactNode } from "react";
import { SafeAreaProvider } from "react-native-safe-area-context";
import { watchCopiedSecret } from "@/core/clipboard";
import { KeyServiceProvider } from "@/core/keys/KeyServiceProvider";
import { logger } from "@/core/logger";
import { queryClient } from "@/core/queryClient";
import { AuthErrorHandlerProvider } from "@/core/session/AuthErrorHandlerProvider";
import { AuthSyncProvider } from "@/core/session/AuthSyncProvider";
import { tokenManager } from "@/core/session/tokenManager";
import { useAppStateRefresh } from "@/core/session/useAppStateRefresh";
import { store } from "@/core/store";
import { GestureRoot } from "@/device/gestureRoot";
import { KeyboardProvider } from "@/device/keyboard";
import { GlobalLoadingProvider } from "@/ui/loading/GlobalLoadingProvider";
import { ToastHost } from "@/ui/toast/ToastHost";
import { AnalyticsInitializer, LanguageInitializer } from "./initialisers";
import { MaintenanceInitializer } from "./maintenance/MaintenanceInitializer";
import { PerformanceMonitor } from "./performance";
import { PushNotificationProvider } from "./push/PushNotificationProvider";
import { TurnkeySessionGuard } from "./TurnkeySessionGuard";
import { AppUpdateInitializer } from "./updates/AppUpdateInitializer";

function onSessionExpired(sessionKey: string) {
  logger.warn("Turnkey session expired", { sessionKey });
  void tokenManager.clearCredentials();
}

const onError = (error: unknown) => logger.error("Turnkey error", error);

/** The app's providers. The order matters: each one may use those around it. */
export function Providers({ children }: { children: ReactNode }) {
  useAppStateRefresh();
  useEffect(watchCopiedSecret, []);
  return (
    <AtomProvider store={store}>
      <SafeAreaProvider>
        <GestureRoot style={{ flex: 1 }}>
          <KeyboardProvider>
            <GlobalLoadingProvider>
              <KeyServiceProvider onSessionExpired={onSessionExpired} onError={onError}>
                <TurnkeySessionGuard />
                <QueryClientProvider client={queryClient}>
                  <AuthSyncProvider>
                    <PushNotificationProvider>
                      <AuthErrorHandlerProvider>
                        <AppUpdateInitializer />
                        <MaintenanceInitializer />
                        <AnalyticsInitializer />
                        <LanguageInitializer />
                        <PerformanceMonitor>{children}</PerformanceMonitor>
                      </AuthErrorHandlerProvider>
                    </PushNotificationProvider>
                  </AuthSyncProvider>
                </QueryClientProvider>
              </KeyServiceProvider>
            </GlobalLoadingProvider>
            <ToastHost />
          </KeyboardProvider>
        </GestureRoot>
      </SafeAreaProvider>
    </AtomProvider>
  );
}
