import { useTranslation } from "@/i18n/i18n";
import { useGlobalModal } from "@/ui/modal/modalStack";
import { DrawRules, Explainer, explainerOptions } from "../widgets/explainers";
import { Megaphone } from "../widgets/illustrations";

function CreatorHubInfoContent() {
  const { t } = useTranslation("ambassador.dashboard.infoSheet");
  return (
    <Explainer illustration={<Megaphone />} title={t("title")}>
      <DrawRules
        rules={[t("rule1"), t("rule2")]}
        waysHeading={t("waysToEarnHeading")}
        ways={[t("earn1"), t("earn2"), t("earn3")]}
        disclaimer={t("appleDisclaimer")}
        linkLabel={t("viewFullRules")}
      />
    </Explainer>
  );
}

export function useShowCreatorHubInfo() {
  const { showBottomSheet } = useGlobalModal();
  return () =>
    void showBottomSheet({ component: CreatorHubInfoContent, options: explainerOptions });
}
