import { type BiometricAnswer, type BiometricPrompt } from "./biometrics";

export const biometricTypes = { fingerprint: 1, face: 2, iris: 3 };
export const strongSecurityLevel = 3;

export const hasBiometricHardware = async () => true;
export const isBiometricEnrolled = async () => true;
export const supportedBiometricTypes = async () => [biometricTypes.fingerprint];
export const enrolledSecurityLevel = async () => strongSecurityLevel;

/** A browser has no sensor, so a confirm dialog simulates the prompt. */
export const askBiometrics = async ({
  promptMessage,
}: BiometricPrompt): Promise<BiometricAnswer> =>
  window.confirm(promptMessage) ? { success: true } : { success: false, error: "user_cancel" };

export const openBiometricSettings = async () => {};
