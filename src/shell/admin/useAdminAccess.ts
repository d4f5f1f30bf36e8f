import { useAtomValue } from "jotai";
import { isDeveloperModeAtom } from "@/core/preferences";
import { useProfile } from "@/core/profile";

/** The admin screens need the admin role and developer mode on this device. */
export function useAdminAccess() {
  const { profile, isLoading: isCheckingAdminAccess } = useProfile();
  const isDeveloperMode = useAtomValue(isDeveloperModeAtom);
  const isAdmin = profile?.roles?.includes("ADMIN") ?? false;
  return {
    isCheckingAdminAccess,
    canAccessAdminFeatures: !isCheckingAdminAccess && isAdmin && isDeveloperMode,
  };
}
