import { useQuery } from "@tanstack/react-query";
import { getMyProfile } from "./service";

export const ambassadorKeys = {
  all: ["ambassador"],
  profile: () => [...ambassadorKeys.all, "profile", "me"],
};

export const useMyAmbassadorProfile = ({ enabled = true } = {}) =>
  useQuery({
    queryKey: ambassadorKeys.profile(),
    queryFn: getMyProfile,
    staleTime: 300_000,
    enabled,
  });

export function useIsAmbassador() {
  const { data, isLoading } = useMyAmbassadorProfile();
  return { isAmbassador: data?.isAmbassador === true, isLoading };
}
