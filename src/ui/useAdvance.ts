import { router, useNavigation, type Href } from "expo-router";
import { useCallback } from "react";

/** Opens the next screen after a request, unless the user has left this one meanwhile. Tells whether it did. */
export function useAdvance() {
  const navigation = useNavigation();
  return useCallback(
    (next: Href) => {
      const isInFront = navigation.isFocused();
      if (isInFront) router.push(next);
      return isInFront;
    },
    [navigation],
  );
}
