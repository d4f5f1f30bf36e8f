import { logger } from "@/core/logger";
import { useProfile, type UserProfile } from "@/core/profile";
import { useUpdateEmailSearchSetting } from "@/features/transfers/recipient/userSearch";
import { useTranslation } from "@/i18n/i18n";
import { SettingsGroup } from "@/ui/SettingsGroup";
import { SettingsSwitch } from "@/ui/SettingsSwitch";
import { SettingsPage } from "../SettingsPage";

/** A profile that lacks the flag, or has not loaded, counts as hidden. */
export const isDiscoverable = (profile: UserProfile | undefined) =>
  profile?.emailSearchDisabled === false;

export function DiscoverableScreen() {
  const { t } = useTranslation("p2pTransfer.discoverable");
  const { profile } = useProfile();
  const update = useUpdateEmailSearchSetting();

  function toggle(discoverable: boolean) {
    logger.info("Toggle discoverable", { discoverable });
    update.mutate(!discoverable);
  }

  return (
    <SettingsPage title={t("title")}>
      <SettingsGroup footer={t("description")}>
        <SettingsSwitch
          icon="icShieldCheck"
          title={t("switchTitle")}
          value={isDiscoverable(profile)}
          disabled={update.isPending}
          onValueChange={toggle}
          isLast
        />
      </SettingsGroup>
    </SettingsPage>
  );
}
