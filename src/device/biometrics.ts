import {
  authenticateAsync,
  AuthenticationType,
  getEnrolledLevelAsync,
  hasHardwareAsync,
  isEnrolledAsync,
  supportedAuthenticationTypesAsync,
} from "expo-local-authentication";
import { Linking } from "react-native";

/** The platform's names for what it can recognise. */
export const biometricTypes = {
  fingerprint: AuthenticationType.FINGERPRINT as number,
  face: AuthenticationType.FACIAL_RECOGNITION as number,
  iris: AuthenticationType.IRIS as number,
};

export interface BiometricPrompt {
  promptMessage: string;
  cancelLabel?: string | undefined;
  fallbackLabel?: string | undefined;
  /** Without it, the device's passcode may stand in for biometrics. */
  disableDeviceFallback: boolean;
  biometricsSecurityLevel: "weak" | "strong";
  requireConfirmation: boolean;
}

export type BiometricAnswer = { success: true } | { success: false; error: string };

export const hasBiometricHardware = (): Promise<boolean> => hasHardwareAsync();
export const isBiometricEnrolled = (): Promise<boolean> => isEnrolledAsync();
export const supportedBiometricTypes = (): Promise<number[]> => supportedAuthenticationTypesAsync();
export const enrolledSecurityLevel = (): Promise<number> => getEnrolledLevelAsync();

/** Shows the system's own prompt. */
export function askBiometrics({
  cancelLabel,
  fallbackLabel,
  ...prompt
}: BiometricPrompt): Promise<BiometricAnswer> {
  return authenticateAsync({
    ...prompt,
    ...(cancelLabel !== undefined && { cancelLabel }),
    ...(fallbackLabel !== undefined && { fallbackLabel }),
  });
}

/** Android's screens for enrolling, the most fitting first. Older versions lack some, and iOS all of them. */
const enrolmentScreens = [
  "android.settings.BIOMETRIC_ENROLL",
  "android.settings.COMBINED_BIOMETRICS_SETTINGS",
  "android.settings.FINGERPRINT_ENROLL",
];

/** Leads to where the user can enrol a finger or a face, at worst to the app's own page in the settings. */
export async function openBiometricSettings(): Promise<void> {
  for (const screen of enrolmentScreens) {
    try {
      return await Linking.sendIntent(screen);
    } catch {
      // The next one may exist.
    }
  }
  await Linking.openSettings();
}
