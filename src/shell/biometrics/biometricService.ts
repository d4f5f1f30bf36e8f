import { storedDeviceId } from "@/core/installation";
import { logger } from "@/core/logger";
import {
  askBiometrics,
  biometricTypes,
  enrolledSecurityLevel,
  hasBiometricHardware,
  isBiometricEnrolled,
  strongSecurityLevel,
  supportedBiometricTypes,
} from "@/device/biometrics";
import { getItem, removeItem, setItem } from "@/device/secureStore";
import { type TextKey } from "@/i18n/i18n";

const log = logger.child({ module: "biometricService" });

const STORAGE_KEY = "zorvi.biometric_settings";

/** These settings belong to the device and are kept after a sign-out. */
export interface BiometricSettings {
  enabled: boolean;
  /** The user has declined the offer to enable biometrics, so it is not shown again. */
  dismissed?: boolean;
}

export const DEFAULT_BIOMETRIC_SETTINGS: BiometricSettings = { enabled: false };

type BiometricTypeName = "fingerprint" | "face_id" | "iris" | "none";

export interface BiometricCapability {
  hasHardware: boolean;
  isEnrolled: boolean;
  /** The platform's type codes, as in `biometricTypes`. */
  supportedTypes: number[];
  securityLevel: number;
  primaryTypeName: BiometricTypeName;
}

export interface BiometricAuthResult {
  success: boolean;
  /** True when no prompt was needed. */
  skipped?: boolean;
  /** "not_available", "not_enrolled", "in_progress", "unknown" or the platform's own, such as "user_cancel". */
  errorCode?: string;
}

/** The guarded actions and their prompt texts. */
export const BIOMETRIC_TARGET_CONFIG = {
  enable_biometrics: { promptKey: "biometric.prompt.enableBiometrics", defaultEnabled: true },
  disable_biometrics: { promptKey: "biometric.prompt.disableBiometrics", defaultEnabled: true },
  close_account: { promptKey: "biometric.prompt.closeAccount", defaultEnabled: true },
  app_unlock: { promptKey: "biometric.prompt.appUnlock", defaultEnabled: true },
  transaction_confirm: { promptKey: "biometric.prompt.transactionConfirm", defaultEnabled: true },
  wallet_export: { promptKey: "biometric.prompt.walletExport", defaultEnabled: true },
  sensitive_view: { promptKey: "biometric.prompt.sensitiveView", defaultEnabled: true },
  account_action: { promptKey: "biometric.prompt.accountAction", defaultEnabled: true },
} satisfies Record<string, { promptKey: TextKey; defaultEnabled: boolean }>;

export type BiometricTarget = keyof typeof BIOMETRIC_TARGET_CONFIG;

export const SECURITY_CONFIG = {
  minSecurityLevel: "strong",
  /** For how many seconds a successful prompt also covers later ones. With 0, every action prompts. */
  authValidityDuration: 0,
} as const;

export interface BiometricAuthOptions {
  /** Without a target the user is prompted whatever the settings say. */
  target?: BiometricTarget;
  promptMessage?: string;
  /** Whether the device's passcode may stand in for biometrics. */
  allowFallback?: boolean;
  cancelLabel?: string;
  fallbackLabel?: string;
}

function primaryTypeName(types: number[]): BiometricTypeName {
  if (types.includes(biometricTypes.fingerprint)) return "fingerprint";
  if (types.includes(biometricTypes.face)) return "face_id";
  return types.includes(biometricTypes.iris) ? "iris" : "none";
}

/**
 * What can answer a prompt now. Whoever holds the unlocked phone can make its biometrics seem to be missing:
 * by a switch in an iPhone's settings, or by too many misses. So the phone's own lock stands in, if it has one.
 */
export function answererOf(capability: BiometricCapability | null) {
  if (!capability?.securityLevel) return undefined;
  return capability.securityLevel === strongSecurityLevel ? "biometrics" : "lock";
}

/** A damaged record counts as the defaults, since reading it again would not help. */
function parseSettings(text: string | null): BiometricSettings {
  try {
    return { ...DEFAULT_BIOMETRIC_SETTINGS, ...(JSON.parse(text || "{}") as object) };
  } catch (error) {
    log.error("Failed to load biometric settings", error);
    return { ...DEFAULT_BIOMETRIC_SETTINGS };
  }
}

/** Holds the device's biometric capability and the user's settings, and shows the prompt. */
export class BiometricService {
  private settings: BiometricSettings | null = null;
  private capability: BiometricCapability | null = null;
  /** Milliseconds since the epoch; 0 before the first successful prompt. */
  private lastAuthTime = 0;
  /** Android 15 and older tell of too many misses only when they are to prompt. */
  private isLockedOut = false;
  private readonly started = this.start();

  constructor() {
    // This prevents an unhandled rejection. Callers get the failure from `ready`.
    this.started.catch(() => {});
  }

  private async start() {
    const settings = this.loadSettings();
    // Also when the check fails, `ready` must not settle before the settings have been read.
    const { hasHardware, isEnrolled } = await this.checkCapability().finally(() => settings);
    const { enabled } = await settings;
    log.info("BiometricService initialized", { hasHardware, isEnrolled, enabled });
  }

  /** Settles after the first settings load and capability check. Rejects when that check failed. */
  ready = () => this.started;

  async checkCapability(): Promise<BiometricCapability> {
    try {
      const [hasHardware, isEnrolled, supportedTypes, securityLevel] = await Promise.all([
        hasBiometricHardware(),
        isBiometricEnrolled(),
        supportedBiometricTypes(),
        enrolledSecurityLevel(),
      ]);
      this.capability = {
        hasHardware,
        isEnrolled,
        supportedTypes,
        securityLevel,
        primaryTypeName: primaryTypeName(supportedTypes),
      };
      return this.capability;
    } catch (error) {
      log.error("Failed to check biometric capability", error);
      throw error;
    }
  }

  getCapability = () => this.capability;

  /** Returns the defaults when the secure store fails, but does not adopt them: see `requireSettings`. */
  loadSettings(): Promise<BiometricSettings> {
    return this.readSettings().catch(() => ({ ...DEFAULT_BIOMETRIC_SETTINGS }));
  }

  /**
   * The settings, read again if they are still unknown. Rejects when the secure store fails again,
   * because taking that for "switched off" would skip the prompt or overwrite the user's choice.
   */
  async requireSettings(): Promise<BiometricSettings> {
    await this.started.catch(() => {});
    return this.getSettings() ?? this.readSettings();
  }

  private async readSettings(): Promise<BiometricSettings> {
    // Before that, settings that say "on" may seem to be missing.
    await storedDeviceId.catch(() => {});
    const text = await getItem(STORAGE_KEY).catch((error: unknown) => {
      log.error("Failed to load biometric settings", error);
      throw error;
    });
    this.settings = parseSettings(text);
    return { ...this.settings };
  }

  async saveSettings(settings: BiometricSettings): Promise<void> {
    const saved = { ...settings };
    try {
      await setItem(STORAGE_KEY, JSON.stringify(saved));
    } catch (error) {
      log.error("Failed to save biometric settings", error);
      throw error;
    }
    this.settings = saved;
    log.info("Biometric settings saved", { enabled: saved.enabled });
  }

  getSettings = () => this.settings && { ...this.settings };

  /** The user's own choice, so it also replaces settings that can't be read. */
  async setEnabled(enabled: boolean) {
    const settings = await this.requireSettings().catch(() => DEFAULT_BIOMETRIC_SETTINGS);
    await this.saveSettings({ ...settings, enabled });
  }

  async setDismissed() {
    await this.saveSettings({ ...(await this.requireSettings()), dismissed: true });
  }

  isTargetEnabled(target: BiometricTarget): boolean {
    const { defaultEnabled } = BIOMETRIC_TARGET_CONFIG[target];
    return defaultEnabled && (target === "enable_biometrics" || this.settings?.enabled === true);
  }

  isAuthenticationValid(): boolean {
    if (this.lastAuthTime === 0) return false;
    const age = Date.now() - this.lastAuthTime;
    // Whoever sets the phone's clock back must not get past the prompt.
    return age >= 0 && age < SECURITY_CONFIG.authValidityDuration * 1000;
  }

  async authenticate({
    target,
    promptMessage = "Verify your identity",
    allowFallback = false,
    cancelLabel,
    fallbackLabel,
  }: BiometricAuthOptions = {}): Promise<BiometricAuthResult> {
    if (target && !this.settings) await this.requireSettings().catch(() => {});
    // Settings that can't be read may say "on". A phone whose key is broken never reads them again, and its
    // owner must still be able to pay, so the prompt decides.
    const isOff = target && this.settings && !this.isTargetEnabled(target);
    if (isOff || this.isAuthenticationValid()) {
      return { success: true, skipped: true };
    }
    const answerer = answererOf(this.capability);
    if (!answerer) {
      const errorCode = this.capability?.hasHardware ? "not_enrolled" : "not_available";
      return { success: false, errorCode };
    }

    try {
      const answer = await askBiometrics({
        promptMessage,
        cancelLabel,
        fallbackLabel,
        disableDeviceFallback: !allowFallback && answerer === "biometrics" && !this.isLockedOut,
        biometricsSecurityLevel: SECURITY_CONFIG.minSecurityLevel,
        requireConfirmation: true,
      });
      if (!answer.success) {
        log.warn("Biometric authentication failed", { error: answer.error });
        this.isLockedOut ||= answer.error === "lockout";
        return { success: false, errorCode: answer.error };
      }
    } catch (error) {
      log.error("Biometric authentication error", error);
      return { success: false, errorCode: "unknown" };
    }
    this.isLockedOut = false;
    this.lastAuthTime = Date.now();
    log.info("Biometric authentication successful", { target });
    return { success: true };
  }

  async clearSettings(): Promise<void> {
    try {
      await removeItem(STORAGE_KEY);
      log.info("Biometric settings cleared");
    } catch (error) {
      log.error("Failed to clear biometric settings", error);
    }
    this.settings = { ...DEFAULT_BIOMETRIC_SETTINGS };
    this.lastAuthTime = 0;
  }
}

export const biometricService = new BiometricService();
