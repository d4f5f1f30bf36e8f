import { router, useNavigation, type Href } from "expo-router";

/** Replaces this screen, unless the user has left it while a request was running. */
export function useReplaceScreen() {
  const navigation = useNavigation();
  return (href: Href) => {
    if (navigation.isFocused()) router.replace(href);
  };
}
