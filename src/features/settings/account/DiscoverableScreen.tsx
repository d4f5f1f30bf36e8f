import { logger } from "@/core/logger";
import { useProfile, type UserProfile } from "@/core/profile";
import { useUpdateEmailSearchSetting } from "@/features/transfers/recipient/userSearch";
import { useTranslation } from "@/i18n/i18n";
import { Loaded } from "@/ui/Loaded";
import { SettingsGroup } from "@/ui/SettingsGroup";
import { SettingsSwitch } from "@/ui/SettingsSwitch";
import { SettingsPage } from "../SettingsPage";

/** A profile that lacks the flag counts as hidden. */
export const isDiscoverable = ({ emailSearchDisabled }: UserProfile) =>
  emailSearchDisabled === false;

export function DiscoverableScreen() {
  const { t } = useTranslation("p2pTransfer.discoverable");
  const { read } = useProfile();
  const update = useUpdateEmailSearchSetting();

  function toggle(discoverable: boolean) {
    logger.info("Toggle discoverable", { discoverable });
    update.mutate(!discoverable);
  }

  const group = (profile?: UserProfile) => (
    <SettingsGroup footer={t("description")}>
      <SettingsSwitch
        icon="icShieldCheck"
        title={t("switchTitle")}
        value={profile !== undefined && isDiscoverable(profile)}
        disabled={!profile || update.isPending}
        onValueChange={toggle}
        isLast
      />
    </SettingsGroup>
  );
  return (
    <SettingsPage title={t("title")}>
      <Loaded read={read} loading={group()}>
        {group}
      </Loaded>
    </SettingsPage>
  );
}
