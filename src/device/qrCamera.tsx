import { CameraView, useCameraPermissions } from "expo-camera";
import { useEffect } from "react";
import { AppState, Linking, StyleSheet } from "react-native";

/** "absent" means that the device has no camera; undefined means not known yet. */
export type CameraAccess = "granted" | "refused" | "absent" | undefined;

/** Whether the app may use the camera, and a function that asks the user for it. */
export function useCameraAccess(): { access: CameraAccess; ask: () => Promise<void> } {
  const [permission, request, refresh] = useCameraPermissions();
  useEffect(() => {
    // The user may have changed the permission in the system's settings.
    const subscription = AppState.addEventListener("change", (state) => {
      if (state === "active") void refresh();
    });
    return () => subscription.remove();
  }, [refresh]);
  return {
    access: permission ? (permission.granted ? "granted" : "refused") : undefined,
    async ask() {
      if (!(await request()).granted) await Linking.openSettings();
    },
  };
}

/** The back camera's preview. `onCode` fires repeatedly while a code is in view. */
export const QrCamera = ({ onCode }: { onCode: (text: string) => void }) => (
  <CameraView
    style={StyleSheet.absoluteFill}
    facing="back"
    barcodeScannerSettings={{ barcodeTypes: ["qr"] }}
    onBarcodeScanned={({ data }) => onCode(data)}
  />
);
