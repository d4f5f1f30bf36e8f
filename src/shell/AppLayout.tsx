import { useAtomValue } from "jotai";
import { Redirect, SplashScreen, Stack } from "expo-router";
import { useEffect, type ReactNode } from "react";
import { logger } from "@/core/logger";
import { authStateAtom } from "@/core/session/session";

const log = logger.child({ screen: "AppLayout" });

void SplashScreen.preventAutoHideAsync();

/**
 * The gate to the signed-in app. What is to live as long as a user is signed in is given as children;
 * it is drawn over the screens.
 */
export function AppLayout({ children }: { children?: ReactNode }) {
  const authState = useAtomValue(authStateAtom);
  const isInitialized = authState !== "initializing";
  const isAuthenticated = authState === "authenticated";

  useEffect(() => {
    log.info("AppLayout auth state changed", { authState, isInitialized, isAuthenticated });
  }, [authState, isInitialized, isAuthenticated]);

  useEffect(() => {
    if (!isInitialized) return;
    log.info("Auth initialized, hiding splash screen", { authState });
    SplashScreen.hide();
  }, [authState, isInitialized]);

  if (!isInitialized) return null;
  if (!isAuthenticated) {
    log.info("User not authenticated, redirecting to splash");
    return <Redirect href="/splash" />;
  }
  return (
    <>
      <Stack initialRouteName="(tabs)" screenOptions={{ headerShown: false }} />
      {children}
    </>
  );
}
