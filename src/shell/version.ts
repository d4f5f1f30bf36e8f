import { configManager } from "@/core/config";
import { appInfo } from "@/device/appInfo";

export interface VersionInfo {
  displayVersion: string;
  buildVersion: string;
  nativeVersion: string;
  environment: string;
  commit: string;
}

/** Such as "p 01.02-3:abc1234": environment, version, patch and commit in the room of a badge. */
export function displayVersion(environment: string, version: string, commit: string): string {
  const [major = "", minor = "", patch = ""] = version.split(".");
  const short = `${environment.slice(0, 1)} ${major.padStart(2, "0")}.${minor.padStart(2, "0")}`;
  return `${short}${Number.parseInt(patch, 10) >= 1 ? `-${patch}` : ""}${commit && `:${commit}`}`;
}

let info: VersionInfo | undefined;

export function getVersionInfo(): VersionInfo {
  if (!info) {
    const environment = configManager.getEnvironment();
    const { build, commit, version } = appInfo;
    const nativeVersion = version || "1.0.0";
    info = {
      displayVersion: displayVersion(environment, nativeVersion, commit),
      buildVersion: build || "0",
      nativeVersion,
      environment,
      commit,
    };
  }
  return info;
}

export const getDisplayVersion = () => getVersionInfo().displayVersion;
