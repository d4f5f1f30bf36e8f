/** What a phone may ask for: its PIN, a face that it tells apart poorly, or a good face or finger. */
type Proof = "lock" | "weak" | "strong";

export interface PlayedPhone {
  /** Android's API level. An iPhone has none. */
  api?: number;
  /** What is enrolled. Biometrics need a lock beside them. */
  enrolled: Proof[];
  /** An iPhone's switch for Face ID in the app's settings is off. */
  isForbidden?: boolean;
  /** Biometrics rest after too many misses. */
  isLockedOut?: boolean;
  /** Android drops a prompt that is asked for while the app is being left. */
  isLeaving?: boolean;
  /** What the person who holds the phone can give. */
  holder: Proof[];
}

interface Options {
  disableDeviceFallback: boolean;
  biometricsSecurityLevel: "weak" | "strong";
}

const failure = (error: string) => ({ success: false, error });

/** Answers as the native side of expo-local-authentication does. The phone may change at any time. */
export function playLocalAuthentication(phone: PlayedPhone) {
  const has = (...proofs: Proof[]) => proofs.some((proof) => phone.enrolled.includes(proof));
  const ask = (...accepted: Proof[]) =>
    accepted.some((proof) => has(proof) && phone.holder.includes(proof))
      ? { success: true }
      : failure("user_cancel");

  /** The iPhone's reason why Face ID can't be asked now. */
  function iphoneError() {
    if (!has("lock")) return "passcode_not_set";
    if (phone.isForbidden) return "not_available";
    if (!has("strong")) return "not_enrolled";
    return phone.isLockedOut ? "lockout" : undefined;
  }

  /** From Android 16 on, a lockout counts. Earlier versions tell of it only when they are to prompt. */
  const canAndroidAsk = (...proofs: Proof[]) =>
    has(...proofs) && !(phone.isLockedOut && phone.api! >= 36);

  let dropped: ((answer: object) => void) | undefined;

  function askAndroid({ disableDeviceFallback, biometricsSecurityLevel: level }: Options) {
    if (!has("lock")) return failure("not_enrolled");
    if (dropped) return failure("app_cancel");
    if (!disableDeviceFallback && level === "strong" && [28, 29].includes(phone.api!)) {
      throw new Error("This ends the app: Android 9 and 10 refuse these authenticators together");
    }
    if (phone.isLeaving) return new Promise((resolve) => (dropped = resolve));
    const biometrics: Proof[] = level === "strong" ? ["strong"] : ["strong", "weak"];
    if (!disableDeviceFallback) return ask("lock", ...(phone.isLockedOut ? [] : biometrics));
    if (!has(...biometrics)) return failure("not_available");
    return phone.isLockedOut ? failure("lockout") : ask(...biometrics);
  }

  const android = {
    hasHardwareAsync: async () => true,
    isEnrolledAsync: async () => canAndroidAsk("weak", "strong"),
    supportedAuthenticationTypesAsync: async () => [1, 2],
    getEnrolledLevelAsync: async () => {
      if (canAndroidAsk("strong")) return 3;
      return canAndroidAsk("weak") ? 2 : Number(has("lock"));
    },
    authenticateAsync: async (options: Options) => askAndroid(options),
    cancelAuthenticate: async () => {
      dropped?.(failure("user_cancel"));
      dropped = undefined;
    },
  };
  const iphone = {
    hasHardwareAsync: async () => iphoneError() !== "not_available",
    isEnrolledAsync: async () => [undefined, "lockout"].includes(iphoneError()),
    supportedAuthenticationTypesAsync: async () => [2],
    getEnrolledLevelAsync: async () => (iphoneError() ? Number(has("lock")) : 3),
    authenticateAsync: async ({ disableDeviceFallback }: Options) => {
      const error = iphoneError();
      if (error && (disableDeviceFallback || !has("lock"))) return failure(error);
      if (error) return ask("lock");
      return disableDeviceFallback ? ask("strong") : ask("strong", "lock");
    },
  };
  return phone.api === undefined ? iphone : android;
}
