import { useProfile } from "@/core/profile";
import { useTranslation } from "@/i18n/i18n";
import { HeaderActions } from "@/ui/HeaderActions";
import { TabHeader } from "@/ui/TabHeader";

export function HomeHeader() {
  const { t } = useTranslation();
  const { profile } = useProfile();
  return (
    <TabHeader title={t("home.greeting", { username: profile?.username || "--" })}>
      <HeaderActions />
    </TabHeader>
  );
}
