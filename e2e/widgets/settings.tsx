import { useState } from "react";
import { ScrollView } from "react-native";
import { IcVerifiedBadge } from "@/ui/icons/icVerifiedBadge";
import { SettingsBadge } from "@/ui/SettingsBadge";
import { SettingsGroup } from "@/ui/SettingsGroup";
import { SettingsItem } from "@/ui/SettingsItem";
import { SettingsSwitch } from "@/ui/SettingsSwitch";

export default function Settings() {
  const [on, setOn] = useState(false);
  const [presses, setPresses] = useState(0);
  const press = () => setPresses((count) => count + 1);
  return (
    <ScrollView className="bg-neutral-100" contentContainerClassName="gap-6 p-4">
      <SettingsGroup title="Account" footer={`Rows were opened ${presses} times.`}>
        <SettingsItem icon="icUser" title="Personal details" onPress={press} />
        <SettingsItem
          icon="icEmail"
          title="Email"
          value="a.very.long.address.that.never.ends@example.com"
          onPress={press}
        />
        <SettingsItem
          icon="icTranslate"
          title="语言"
          subtitle="应用内显示的语言"
          value="简体中文"
          onPress={press}
        />
        <SettingsItem
          icon="icShieldCheck"
          title="Identity"
          rightComponent={<IcVerifiedBadge className="size-4 text-success-500" />}
          onPress={press}
        />
        <SettingsItem icon="icCog" title="Version" value="1.0.0" showChevron={false} />
        <SettingsItem icon="icLogout" title="Log out" onPress={press} disabled isLast />
      </SettingsGroup>

      <SettingsGroup title="Security">
        <SettingsSwitch icon="icFaceId" title="Face ID" value={on} onValueChange={setOn} />
        <SettingsSwitch
          icon="icBell"
          title="Notifications"
          subtitle="Payments, draws and friends, as they happen"
          value={!on}
          onValueChange={(value) => setOn(!value)}
        />
        <SettingsSwitch title="Without an icon" value disabled onValueChange={setOn} isLast />
      </SettingsGroup>

      <SettingsGroup title="Administration">
        <SettingsBadge icon="users" title="New members" badge="3" onPress={press} />
        <SettingsBadge icon="icFlag" title="Reports" badge="128" badgeColor="blue" />
        <SettingsBadge
          icon="icTicketBold"
          title="Draws"
          subtitle="One begins today"
          badge="1"
          badgeColor="green"
          onPress={press}
        />
        <SettingsBadge
          icon="icBug"
          title="Bugs"
          badge=""
          badgeColor="yellow"
          onPress={press}
          isLast
        />
      </SettingsGroup>
    </ScrollView>
  );
}
