import { router } from "expo-router";
import { useCardApplication } from "@/features/card/applicationRecord/queries";
import { MainButton } from "@/features/card/widgets/MainButton";
import { useTranslation } from "@/i18n/i18n";
import { SelfieIllustration } from "../flow/illustrations";
import { StepPage } from "../flow/StepPage";
import { Guideline, Guidelines } from "./Guidelines";

export function SelfieUploadPage() {
  const { t } = useTranslation("cardApplication.selfieUpload");
  const idType = useCardApplication().data?.uploadIdType;
  return (
    <StepPage
      step="selfie"
      idType={idType}
      title={t("title")}
      action={
        <MainButton
          label={t("buttons.takeSelfie")}
          onPress={() => router.push("/card-application/selfie-capture")}
        />
      }
    >
      <Guidelines illustration={<SelfieIllustration />} heading={t("beforeContinuing")}>
        <Guideline lines={[t("requirements.neutralExpression")]} />
        <Guideline lines={[t("requirements.wholeFaceVisible")]} />
        <Guideline prohibited lines={[t("prohibited.noCroppedId")]} />
        <Guideline prohibited lines={[t("prohibited.noAlterations")]} />
      </Guidelines>
    </StepPage>
  );
}
