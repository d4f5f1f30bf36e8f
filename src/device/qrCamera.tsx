import { CameraView } from "expo-camera";
import { StyleSheet } from "react-native";

/** The back camera's preview. `onCode` fires repeatedly while a code is in view. */
export const QrCamera = ({ onCode }: { onCode: (text: string) => void }) => (
  <CameraView
    style={StyleSheet.absoluteFill}
    facing="back"
    barcodeScannerSettings={{ barcodeTypes: ["qr"] }}
    onBarcodeScanned={({ data }) => onCode(data)}
  />
);
