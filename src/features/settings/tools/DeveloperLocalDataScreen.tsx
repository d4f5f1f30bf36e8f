import { useAtom, useSetAtom } from "jotai";
import { systemAlert } from "@/device/systemAlert";
import { resetOnramperPersistAtom } from "@/features/accounts/onramperPersist";
import { resetStatementPersistAtom } from "@/features/card/statements/dismissed";
import { SettingsGroup } from "@/ui/SettingsGroup";
import { SettingsItem } from "@/ui/SettingsItem";
import { ThemedText } from "@/ui/ThemedText";
import { SettingsPage } from "../SettingsPage";
import { isClosingAccountAtom } from "../wallet/closure";

const resetting = (reset: () => unknown, message: string) => () => {
  void reset();
  systemAlert("Done", message);
};

export function DeveloperLocalDataScreen() {
  // `useAtom` subscribes, and the stored state is written only while it has a subscriber.
  const [, setClosing] = useAtom(isClosingAccountAtom);
  const resetOnramper = useSetAtom(resetOnramperPersistAtom);
  const resetStatements = useSetAtom(resetStatementPersistAtom);
  return (
    <SettingsPage title="Local data tools">
      <ThemedText type="Body/SM/Regular" className="text-neutral-700">
        Reset persisted client state used for debugging and observation.
      </ThemedText>
      <SettingsGroup>
        <SettingsItem
          icon="icInfo"
          title="Open account"
          onPress={resetting(() => setClosing(false), "Account reopened (isCloseAccount = false)")}
        />
        <SettingsItem
          icon="icTransfer"
          title="Clear Onramper Data"
          onPress={resetting(resetOnramper, "Onramper data cleared")}
        />
        <SettingsItem
          icon="icTransfer"
          title="Clear Statement Data"
          onPress={resetting(resetStatements, "Statement data cleared")}
          isLast
        />
      </SettingsGroup>
    </SettingsPage>
  );
}
