import { router, useNavigation, type Href } from "expo-router";

/** Opens the next page after a request, unless the user has left this one while it was under way. */
export function useAdvance() {
  const navigation = useNavigation();
  return (next: Href) => {
    if (navigation.isFocused()) router.push(next);
  };
}
