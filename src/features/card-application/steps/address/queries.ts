import { keepPreviousData, useQuery } from "@tanstack/react-query";
import { onlyOnDemand } from "@/core/repeatFailedReads";
import { useDebouncedValue } from "@/ui/useDebouncedValue";
import { suggestPlaces, type PlacesSession } from "./places";

export const placeKeys = {
  suggestions: (input: string, session: PlacesSession) => ["places", input, session] as const,
};

/** Suggestions for a text that is being typed. There are none for an empty text or after a failure. */
export function usePlaceSuggestions(text: string, session: PlacesSession) {
  const input = useDebouncedValue(text.trim(), 200);
  const { data, isFetching } = useQuery({
    queryKey: placeKeys.suggestions(input, session),
    queryFn: () => suggestPlaces(input, session),
    enabled: input !== "",
    placeholderData: keepPreviousData,
    retry: false,
    meta: onlyOnDemand,
    gcTime: 0,
  });
  return { places: (input && text.trim() && data) || [], isFetching };
}
