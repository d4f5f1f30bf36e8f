import { appInfo } from "@/device/appInfo";
import { APP_SITE_URL, APP_STORE_URL, PLAY_STORE_URL } from "./constants";

/** The backend's version rules for one platform. */
export interface PlatformVersion {
  /** The lowest version that may still run. */
  min_version?: string | null;
}

export interface ForceUpdateResult {
  isRequired: boolean;
  currentVersion: string;
  minVersion: string;
  platform: string;
  storeUrl: string;
}

/** "ios", "android" or, in the browser, "web". */
export function getCurrentPlatform(): string {
  const name = appInfo.osName.toLowerCase();
  return name === "ipados" ? "ios" : name;
}

const stores: Record<string, string> = { ios: APP_STORE_URL, android: PLAY_STORE_URL };

/**
 * The numbers at the start of a version such as "v1.10.0-beta.2". A text that has none there counts as 0, so
 * that a slip in the settings locks nobody out.
 */
const numbersOf = (version: string) =>
  (/^\s*v?(\d+(?:\.\d+)*)/i.exec(version)?.[1] ?? "").split(".").map(Number);

/** Compares number by number, so that 1.10 is newer than 1.9. */
function isOlder(version: string, than: string): boolean {
  const [a, b] = [numbersOf(version), numbersOf(than)];
  for (let at = 0; at < Math.max(a.length, b.length); at++) {
    const difference = (a[at] ?? 0) - (b[at] ?? 0);
    if (difference !== 0) return difference < 0;
  }
  return false;
}

/** No update is required when the app doesn't know its own version. */
export function checkForceUpdateRequired(entry: PlatformVersion): ForceUpdateResult {
  const platform = getCurrentPlatform();
  const currentVersion = appInfo.version;
  const minVersion = String(entry.min_version ?? "");
  return {
    isRequired: currentVersion !== "" && isOlder(currentVersion, minVersion),
    currentVersion,
    minVersion,
    platform,
    storeUrl: stores[platform] ?? APP_SITE_URL,
  };
}
