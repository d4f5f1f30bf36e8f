import { INTERNAL_TEAM_EMAIL_DOMAIN } from "@/core/constants";
import { useProfile } from "@/core/profile";

export const isInternalEmail = (email: string | null | undefined) =>
  (email ?? "").toLowerCase().endsWith(`@${INTERNAL_TEAM_EMAIL_DOMAIN}`);

export function useInternalTeam() {
  const { profile, isLoading } = useProfile();
  return {
    isInternalTeam: !isLoading && isInternalEmail(profile?.email),
    isCheckingInternalTeam: isLoading,
  };
}
