import { useNavigation } from "expo-router";
import { useCallback } from "react";

/**
 * For a screen that can only wait, and must not stay for good. The returned function takes the next
 * step at once if the screen is in front, and otherwise as soon as it is in front again: maintenance
 * or an update may cover it meanwhile. A screen that is gone takes none. Tells whether it was in front.
 */
export function useWhenInFront() {
  const navigation = useNavigation();
  return useCallback(
    (step: () => void) => {
      const isInFront = navigation.isFocused();
      if (isInFront) {
        step();
      } else {
        const stop = navigation.addListener("focus", () => {
          stop();
          step();
        });
      }
      return isInFront;
    },
    [navigation],
  );
}
