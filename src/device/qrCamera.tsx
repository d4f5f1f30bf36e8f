import { CameraView, useCameraPermissions } from "expo-camera";
import { useEffect } from "react";
import { AppState, Linking, StyleSheet } from "react-native";

/** "absent" where there is no camera at all; undefined until it is known. */
export type CameraAccess = "granted" | "refused" | "absent" | undefined;

/** Whether the app may use the camera, and a function that asks the user for it. */
export function useCameraAccess(): { access: CameraAccess; ask: () => Promise<void> } {
  const [permission, request, refresh] = useCameraPermissions();
  useEffect(() => {
    // The user may come back from the system's settings.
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

/** What the back camera sees. A code in view is told again and again. */
export const QrCamera = ({ onCode }: { onCode: (text: string) => void }) => (
  <CameraView
    style={StyleSheet.absoluteFill}
    facing="back"
    barcodeScannerSettings={{ barcodeTypes: ["qr"] }}
    onBarcodeScanned={({ data }) => onCode(data)}
  />
);
