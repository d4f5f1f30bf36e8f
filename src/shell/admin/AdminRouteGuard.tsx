import { Redirect } from "expo-router";
import { type ReactNode } from "react";
import { useAdminAccess } from "./useAdminAccess";

export function AdminRouteGuard({ children }: { children: ReactNode }) {
  const { canAccessAdminFeatures, isCheckingAdminAccess } = useAdminAccess();
  if (isCheckingAdminAccess) return null;
  return canAccessAdminFeatures ? children : <Redirect href="/settings/developer" />;
}
