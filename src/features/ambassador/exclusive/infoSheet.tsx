import { shownUsername } from "@/core/text";
import { OpenGift } from "@/features/luckydraw/illustrations/gifts";
import { useTranslation } from "@/i18n/i18n";
import { useGlobalModal } from "@/ui/modal/modalStack";
import { DrawRules, Explainer, explainerOptions, Strong } from "../widgets/explainers";

type ReferrerName = string | null | undefined;

export function useJoinedViaText(referrerName: ReferrerName) {
  const text = useTranslation().t("ambassador.exclusiveDraw.infoSheet.joinedVia");
  return referrerName ? `${text} : ${shownUsername(referrerName)}` : text;
}

function ExclusiveDaverizuzInfoContent({ referrerName }: { referrerName: ReferrerName }) {
  const { t } = useTranslation("ambassador.exclusiveDraw");
  const joinedVia = useJoinedViaText(referrerName);
  return (
    <Explainer illustration={<OpenGift />} title={t("infoSheet.title")}>
      <Strong>{joinedVia}</Strong>
      <DrawRules
        rules={[t("qualifyTitle"), t("infoSheet.bullet1"), t("infoSheet.bullet2")]}
        waysHeading={t("infoSheet.waysToEarnHeading")}
        ways={[t("infoSheet.waysToEarn1"), t("infoSheet.waysToEarn2"), t("infoSheet.waysToEarn3")]}
        disclaimer={t("infoSheet.appleDisclaimer")}
        linkLabel={t("infoSheet.viewFullRules")}
      />
    </Explainer>
  );
}

export function useShowExclusiveDaverizuzInfo() {
  const { showBottomSheet } = useGlobalModal();
  return (referrerName?: ReferrerName) =>
    void showBottomSheet({
      component: ExclusiveDaverizuzInfoContent,
      props: { referrerName },
      options: explainerOptions,
    });
}
