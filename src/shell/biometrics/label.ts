import { type TextKey } from "@/i18n/i18n";

const keys: Record<string, TextKey> = {
  face_id: "biometric.settingsPage.faceId",
  touch_id: "biometric.settingsPage.touchId",
  fingerprint: "biometric.settingsPage.fingerprint",
};

/** The user-facing name of a biometric type. */
export const getBiometricLabel = (typeName: string, t: (key: TextKey) => string) =>
  t(keys[typeName] ?? "biometric.settingsPage.biometrics");
