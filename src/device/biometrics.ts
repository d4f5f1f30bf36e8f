import {
  authenticateAsync,
  AuthenticationType,
  getEnrolledLevelAsync,
  hasHardwareAsync,
  isEnrolledAsync,
  supportedAuthenticationTypesAsync,
} from "expo-local-authentication";
import { Linking } from "react-native";

/** The `AuthenticationType` values of expo-local-authentication. */
export const biometricTypes = {
  fingerprint: AuthenticationType.FINGERPRINT as number,
  face: AuthenticationType.FACIAL_RECOGNITION as number,
  iris: AuthenticationType.IRIS as number,
};

export interface BiometricPrompt {
  promptMessage: string;
  cancelLabel?: string | undefined;
  fallbackLabel?: string | undefined;
  /** When false, the device's passcode is accepted in place of biometrics. */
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

/** Android's enrolment screens, best first. Older Android versions lack some, and iOS has none. */
const enrolmentScreens = [
  "android.settings.BIOMETRIC_ENROLL",
  "android.settings.COMBINED_BIOMETRICS_SETTINGS",
  "android.settings.FINGERPRINT_ENROLL",
];

/**
 * Opens the screen for enrolling a fingerprint or a face, or else the app's page in the settings.
 */
export async function openBiometricSettings(): Promise<void> {
  for (const screen of enrolmentScreens) {
    try {
      return await Linking.sendIntent(screen);
    } catch {
      // This Android version lacks the screen, so the next one is tried.
    }
  }
  await Linking.openSettings();
}
