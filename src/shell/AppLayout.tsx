import { useAtomValue } from "jotai";
import { Redirect, SplashScreen, Stack } from "expo-router";
import { Fragment, useEffect, useState, type ReactNode } from "react";
import { logger } from "@/core/logger";
import { authStateAtom, userIdAtom } from "@/core/session/session";
import { useBiometricOffer } from "./biometrics/useBiometricOffer";
import { useLaunchLink } from "./links/launchLink";
import { logoutManager } from "./logoutManager";
import { usePushNotification } from "./push/PushNotificationProvider";

const log = logger.child({ screen: "AppLayout" });

void SplashScreen.preventAutoHideAsync();

/**
 * The gate to the signed-in app. What is to live as long as a user is signed in is given as children;
 * it is drawn over the screens.
 */
export function AppLayout({ children }: { children?: ReactNode }) {
  const authState = useAtomValue(authStateAtom);
  const userId = useAtomValue(userIdAtom);
  const { register } = usePushNotification();
  const isInitialized = authState !== "initializing";
  // A sign-out keeps the credentials until the backend has answered. Whoever comes back meanwhile, by
  // the way back or a link, must not find the session that was left.
  const [isLeaving] = useState(() => logoutManager.isInProgress());
  const isAuthenticated = authState === "authenticated" && !isLeaving;

  useEffect(() => {
    log.info("AppLayout auth state changed", { authState, isInitialized, isAuthenticated });
  }, [authState, isInitialized, isAuthenticated]);

  useEffect(() => {
    if (!isInitialized) return;
    log.info("Auth initialized, hiding splash screen", { authState });
    SplashScreen.hide();
  }, [authState, isInitialized]);

  useEffect(() => {
    if (isAuthenticated) void register();
  }, [isAuthenticated, register]);
  useBiometricOffer(isAuthenticated);
  useLaunchLink();

  if (!isInitialized) return null;
  if (!isAuthenticated) {
    log.info("User not authenticated, redirecting to splash");
    return <Redirect href="/splash" />;
  }
  return (
    // Screens begin anew for another user: what they hold themselves is the last one's.
    <Fragment key={userId}>
      <Stack initialRouteName="(tabs)" screenOptions={{ headerShown: false }} />
      {children}
    </Fragment>
  );
}
