import { IsFocusedContext } from "expo-router/build/react-navigation/core/useIsFocused";
import { use } from "react";

/**
 * Whether the caller's screen lies beneath another or in a tab that isn't open. Such screens stay
 * mounted, so what moves by itself should rest. Unlike `useIsFocused`, this also works in a sheet,
 * which belongs to no screen.
 */
export const useIsCovered = () => use(IsFocusedContext) === false;
