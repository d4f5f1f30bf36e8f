import { type TextKey } from "@/i18n/i18n";

const keys: Record<string, TextKey> = {
  face_id: "biometric.settingsPage.faceId",
  touch_id: "biometric.settingsPage.touchId",
  fingerprint: "biometric.settingsPage.fingerprint",
};

/** What people call the way in which their device recognises them. */
export const getBiometricLabel = (typeName: string, t: (key: TextKey) => string) =>
  t(keys[typeName] ?? "biometric.settingsPage.biometrics");
