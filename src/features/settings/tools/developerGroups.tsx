import { router } from "expo-router";
import { useAtom } from "jotai";
import { useEffect, useState } from "react";
import { copyToClipboard } from "@/core/clipboard";
import { haptic, hapticEnabledAtom } from "@/core/haptics";
import { getLogLevel, logger, LogLevel, setLogLevel } from "@/core/logger";
import { devFeaturesAtom, isDeveloperModeAtom } from "@/core/preferences";
import { tokenManager } from "@/core/session/tokenManager";
import { truncateAddress } from "@/core/text";
import { systemAlert } from "@/device/systemAlert";
import { SettingsGroup } from "@/ui/SettingsGroup";
import { SettingsItem } from "@/ui/SettingsItem";
import { SettingsSwitch } from "@/ui/SettingsSwitch";
import { useChoiceSheet } from "@/ui/useChoiceSheet";
import { useServiceInfo } from "./useServiceInfo";

const devFeatures = [
  { name: "luckyDrawQuickExpire", icon: "icInfo", title: "Lucky Draw Quick Expire" },
  { name: "showAppleWallet", icon: "icWallet", title: "Show Apple Wallet Button" },
] as const;

export function SwitchesGroup() {
  const [isDeveloperMode = false, setDeveloperMode] = useAtom(isDeveloperModeAtom);
  const [features, setFeatures] = useAtom(devFeaturesAtom);
  const [hapticEnabled, setHapticEnabled] = useAtom(hapticEnabledAtom);

  async function toggleHaptics(value: boolean) {
    await setHapticEnabled(value);
    if (value) haptic.success();
  }

  return (
    <SettingsGroup>
      <SettingsSwitch
        icon="icInfo"
        title="Developer mode"
        value={isDeveloperMode}
        onValueChange={(value) => void setDeveloperMode(value)}
      />
      <SettingsSwitch
        icon="icInfo"
        title="Haptic feedback"
        subtitle="Vibrations on key interactions"
        value={hapticEnabled}
        onValueChange={(value) => void toggleHaptics(value)}
        isLast={!isDeveloperMode}
      />
      {isDeveloperMode &&
        devFeatures.map(({ name, ...label }, index) => (
          <SettingsSwitch
            key={name}
            {...label}
            value={features?.[name] ?? false}
            onValueChange={(value) => void setFeatures((before) => ({ ...before, [name]: value }))}
            isLast={index === devFeatures.length - 1}
          />
        ))}
    </SettingsGroup>
  );
}

const levels = [LogLevel.Debug, LogLevel.Info, LogLevel.Warning, LogLevel.Error];

function LogLevelRow() {
  const choose = useChoiceSheet();
  const [level, setLevel] = useState(LogLevel.Info);
  useEffect(() => void getLogLevel().then(setLevel), []);

  // An alert can't offer this choice: Android shows three buttons at most.
  const handleLogLevelSelect = () =>
    choose(
      {
        title: "Select Log Level",
        message: `Current level: ${LogLevel[level]}`,
        options: levels.map((one) => LogLevel[one]),
        cancel: "Cancel",
      },
      (index) => {
        const chosen = levels[index]!;
        void setLogLevel(chosen).then(() => setLevel(chosen));
      },
    );

  return (
    <SettingsItem
      icon="icInfo"
      title="Log Level"
      value={LogLevel[level]}
      onPress={handleLogLevelSelect}
    />
  );
}

const shorten = (text: string | undefined, length: number) =>
  truncateAddress(text ?? "", { prefix: length, suffix: length });

function copyOrganizationId(id: string | undefined) {
  if (!id) return;
  copyToClipboard(id).then(
    () => systemAlert("Copied", "Address copied to clipboard"),
    (error: unknown) => logger.warn("Failed to copy the organization ID", error),
  );
}

export function ToolsGroup() {
  const serviceInfo = useServiceInfo();
  const { organizationId, accessToken } = tokenManager.getCredentials() ?? {};

  function showServiceInfo() {
    if (serviceInfo) systemAlert("Service Info", JSON.stringify(serviceInfo, null, 2));
  }

  return (
    <SettingsGroup>
      <SettingsItem
        icon="icWallet"
        title="Multi Chain Balance"
        value="(dev)"
        onPress={() => router.push("/debug/demo")}
      />
      <SettingsItem
        icon="icInfo"
        title="Organization ID"
        value={shorten(organizationId, 4)}
        onPress={() => copyOrganizationId(organizationId)}
      />
      <SettingsItem
        icon="icInfo"
        title="Access Token"
        value={shorten(accessToken, 8)}
        className="opacity-100"
      />
      <SettingsItem
        icon="icInfo"
        title="Local data tools"
        value="reset persisted state"
        onPress={() => router.push("/settings/developer-local-data")}
      />
      <SettingsItem
        icon="icBug"
        title="Test ErrorBoundary"
        onPress={() => router.push("/debug/test-error")}
      />
      <LogLevelRow />
      <SettingsItem icon="icInfo" title="Service Info" onPress={showServiceInfo} />
      <SettingsItem
        icon="alert"
        title="View Logs"
        onPress={() => router.push("/settings/logs")}
        isLast
      />
    </SettingsGroup>
  );
}
