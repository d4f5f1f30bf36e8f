import { useQueryClient } from "@tanstack/react-query";
import { cardApplicationKeys } from "@/features/card/applicationRecord/queries";
import { MainButton } from "@/features/card/widgets/MainButton";
import { SuccessPage as SuccessFrame } from "@/features/card/widgets/SuccessPage";
import { useTranslation } from "@/i18n/i18n";
import { leaveApplication } from "../flow/CloseButton";
import { SubmittedIllustration } from "../flow/illustrations";

export function SuccessPage() {
  const { t } = useTranslation("cardApplication.success");
  const client = useQueryClient();

  function close() {
    void client.invalidateQueries({ queryKey: cardApplicationKeys.all });
    leaveApplication();
  }

  return (
    <SuccessFrame
      picture={<SubmittedIllustration />}
      title={t("title")}
      text={t("description")}
      onClose={close}
    >
      <MainButton label={t("buttons.done")} onPress={close} />
    </SuccessFrame>
  );
}
