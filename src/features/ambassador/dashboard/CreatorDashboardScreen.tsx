import { useIsFocused } from "expo-router";
import { useIsAmbassador } from "../queries";
import { AmbassadorDashboardPage } from "./AmbassadorDashboardPage";

/** All tabs mount at the start, also this one while it is hidden. Only creators should load its data. */
export function CreatorDashboardScreen() {
  const { isAmbassador } = useIsAmbassador();
  const isFocused = useIsFocused();
  return isAmbassador || isFocused ? <AmbassadorDashboardPage /> : null;
}
