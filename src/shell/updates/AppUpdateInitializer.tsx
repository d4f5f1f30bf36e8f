import { useAppUpdate } from "./useAppUpdate";

export function AppUpdateInitializer() {
  useAppUpdate();
  return null;
}
