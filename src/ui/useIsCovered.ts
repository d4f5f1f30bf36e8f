import { NavigationContext } from "expo-router/react-navigation";
import { use, useCallback, useSyncExternalStore } from "react";

/**
 * Whether the caller's screen lies beneath another or in a tab that isn't open. Such screens stay
 * mounted, so what moves by itself should rest. Unlike `useIsFocused`, this also works in a sheet.
 */
export function useIsCovered() {
  const navigation = use(NavigationContext);
  const subscribe = useCallback(
    (onChange: () => void) => {
      const stops = [
        navigation?.addListener("focus", onChange),
        navigation?.addListener("blur", onChange),
      ];
      return () => stops.forEach((stop) => stop?.());
    },
    [navigation],
  );
  return useSyncExternalStore(subscribe, () => navigation?.isFocused() === false);
}
