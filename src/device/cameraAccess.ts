import { useCameraPermissions } from "expo-camera";
import { useEffect } from "react";
import { AppState, Linking } from "react-native";

/** "absent" means that the device has no camera; undefined means not known yet. */
export type CameraAccess = "granted" | "refused" | "absent" | undefined;

/** Whether the app may use the camera. */
export function useCameraAccess() {
  const [permission, requestPermission, refresh] = useCameraPermissions();
  useEffect(() => {
    // The user may have changed the permission in the system's settings.
    const subscription = AppState.addEventListener("change", (state) => {
      if (state === "active") void refresh();
    });
    return () => subscription.remove();
  }, [refresh]);
  const access = permission ? (permission.granted ? "granted" : "refused") : undefined;
  return {
    access: access as CameraAccess,
    /** Shows the system's prompt, unless the user has refused for good. */
    request: requestPermission as () => Promise<unknown>,
    openSettings: () => Linking.openSettings(),
    /** Prompts, and opens the settings when that doesn't help. */
    ask: async () => {
      if (!(await requestPermission()).granted) await Linking.openSettings();
    },
  };
}
