import { View } from "react-native";
import { getCurrentPlatform } from "@/core/appVersion";
import { appConfig } from "@/device/appConfig";
import { runningUpdate, useUpdates } from "@/device/updates";
import { useAppVersionConfig } from "@/shell/updates/appUpdateService";
import { getVersionInfo } from "@/shell/version";
import { ThemedText } from "@/ui/ThemedText";
import { config } from "@/wallet/networkConfig";
import { SettingsPage } from "../SettingsPage";
import { DebugSection } from "./DebugSection";
import { SwitchesGroup, ToolsGroup } from "./developerGroups";

const extraOf = (manifest: object | undefined) =>
  (manifest as { extra?: object } | undefined)?.extra;

export function DeveloperSettingsScreen() {
  const { availableUpdate } = useUpdates();
  const minVersion = useAppVersionConfig().data?.[getCurrentPlatform()]?.min_version;
  const { displayVersion, nativeVersion } = getVersionInfo();
  const facts = [
    displayVersion,
    `Native Version: ${nativeVersion}`,
    `Backend minVersion: ${minVersion ?? "--"}`,
    `Chain: ${config.chain.name}`,
  ];

  return (
    <SettingsPage title="Developer tools">
      <SwitchesGroup />
      <ToolsGroup />
      <View className="items-center gap-1">
        {facts.map((fact) => (
          <ThemedText key={fact} type="Body/XSM/Regular" className="text-neutral-700">
            {fact}
          </ThemedText>
        ))}
      </View>
      <DebugSection title="Currently Running" data={extraOf(runningUpdate.manifest)} />
      <DebugSection title="Available Update" data={extraOf(availableUpdate?.manifest)} />
      <DebugSection title="Extra Config" data={appConfig.extra} />
    </SettingsPage>
  );
}
