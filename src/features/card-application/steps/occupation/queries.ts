import { useQuery } from "@tanstack/react-query";
import type { Occupation } from "./options";

export const occupationKeys = { all: ["occupation-codes"] as const };

const none: Occupation[] = [];

/** All occupations that the card platform knows, by code. The table is loaded when first needed. */
export function useOccupationCodes() {
  const { data, isLoading, error } = useQuery({
    queryKey: occupationKeys.all,
    async queryFn(): Promise<Occupation[]> {
      const { default: titles } = await import("./occupations.json");
      return Object.entries(titles).map(([code, name]) => ({ code, name }));
    },
    staleTime: Infinity,
    gcTime: 1_800_000,
    refetchOnMount: false,
    refetchOnWindowFocus: false,
    refetchOnReconnect: false,
  });
  return { occupationCodes: data ?? none, isLoading, error };
}
