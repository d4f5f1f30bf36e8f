import { getCurrentPlatform } from "@/core/appVersion";
import { SUPPORT_EMAIL } from "@/core/constants";
import { logger, sendLogFilesByEmail } from "@/core/logger";
import { appInfo } from "@/device/appInfo";
import { systemAlert } from "@/device/systemAlert";
import { i18n } from "@/i18n/i18n";
import { getVersionInfo } from "@/shell/version";

const log = logger.child({ screen: "Settings" });

function describeDevice() {
  const { displayVersion, buildVersion, commit } = getVersionInfo();
  const facts = {
    Platform: getCurrentPlatform(),
    "OS Name": appInfo.osName || null,
    "OS Version": appInfo.osVersion || null,
    "Device Model": appInfo.model || null,
    "Device Brand": appInfo.brand || null,
    "Is Physical Device": appInfo.isDevice,
    Version: displayVersion,
    Build: buildVersion,
    Commit: commit,
  };
  const lines = Object.entries(facts).map(([name, value]) => `      ${name}: ${value}`);
  return ["", ...lines, "", ""].join("\n");
}

/** Opens a mail to the support team with the log files attached. */
export function handleSendLogs() {
  log.info("Sending logs by email");
  const facts = describeDevice();
  const body = `${facts}      Please find the logs attached.\n    `;
  sendLogFilesByEmail(SUPPORT_EMAIL, "Logs from Zorvi", body, facts).catch((error: unknown) => {
    log.error("Failed to send logs", error);
    systemAlert(i18n.t("settings.sendLogs.errorTitle"), i18n.t("settings.sendLogs.errorMessage"));
  });
}
