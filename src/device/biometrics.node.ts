import { type BiometricAnswer, type BiometricPrompt } from "./biometrics";

export const biometricTypes = { fingerprint: 1, face: 2, iris: 3 };

/** The sensor, as a test sets it, and what it has been asked. */
export const sensor = {
  hasHardware: true,
  isEnrolled: true,
  types: [biometricTypes.fingerprint],
  /** While it is set, the platform answers no question about itself. */
  failure: undefined as Error | undefined,
  answer: (): BiometricAnswer | Promise<BiometricAnswer> => ({ success: true }),
  prompts: [] as BiometricPrompt[],
};

const tell = async <Value>(value: Value) => {
  if (sensor.failure) throw sensor.failure;
  return value;
};

export const hasBiometricHardware = () => tell(sensor.hasHardware);
export const isBiometricEnrolled = () => tell(sensor.isEnrolled);
export const supportedBiometricTypes = () => tell(sensor.types);
export const enrolledSecurityLevel = () => tell(3);

export async function askBiometrics(prompt: BiometricPrompt) {
  sensor.prompts.push(prompt);
  return sensor.answer();
}

export const openBiometricSettings = async () => {};
