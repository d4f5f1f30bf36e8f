import { NavigationRouteContext } from "expo-router/react-navigation";
import { use, useMemo } from "react";

/** The parameters as the navigator holds them: a repeated one is an array. */
export const useRawRouteParams = (): Partial<Record<string, unknown>> | undefined =>
  use(NavigationRouteContext)?.params;

/**
 * The screen's route parameters. Anyone can write an address, so each of them may be missing, and one
 * that is repeated counts as missing. Expo Router's `useLocalSearchParams` would hand on an array for
 * it, and would decode every value a second time.
 */
export function useRouteParams<Params = Record<string, string>>() {
  const params = useRawRouteParams();
  return useMemo(() => {
    const texts = Object.entries(params ?? {}).filter(([, value]) => typeof value === "string");
    return Object.fromEntries(texts) as Partial<Params>;
  }, [params]);
}
