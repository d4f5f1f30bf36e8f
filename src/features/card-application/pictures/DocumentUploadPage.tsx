import { useState } from "react";
import { logger } from "@/core/logger";
import { useCardApplication } from "@/features/card/applicationRecord/queries";
import { pageAfter } from "@/features/card/applicationRecord/steps";
import { MainButton } from "@/features/card/widgets/MainButton";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { toast } from "@/ui/toast/toast";
import { toastFailure } from "@/ui/toast/toastFailure";
import { useAdvance } from "@/ui/useAdvance";
import { IdIllustration } from "../flow/illustrations";
import { StepPage } from "../flow/StepPage";
import { Guideline, Guidelines } from "./Guidelines";
import { FileTooLarge } from "./upload";
import { useHeldPicture } from "./useHeldPicture";
import { useImagePickerActionSheet } from "./useImagePickerActionSheet";
import { useSendPicture } from "./useSendPicture";

const log = logger.child({ page: "DocumentUploadPage" });

const requirements = [
  "governmentIssued",
  "originalFullSize",
  "singleColorBackground",
  "readableWellLit",
] as const;

/** Takes the one picture of a passport. */
export function DocumentUploadPage() {
  const { t } = useTranslation("cardApplication.documentUpload");
  const { t: twoSided } = useTranslation("cardApplication.proofOfIdentity");
  const countryCode = useCardApplication().data?.countryOfIssue;
  const send = useSendPicture({
    onMutate: ({ type, countryCode }) =>
      log.info("Document upload parameters:", { type, countryCode }),
    onError: (error) => log.error("Document upload failed:", error),
  });
  const advance = useAdvance();
  const [picture, setPicture] = useHeldPicture("capturedPhoto");
  const [isBusy, setBusy] = useState(false);

  async function upload(uri: string) {
    setPicture(uri);
    setBusy(true);
    log.info("uploading document", { uri });
    try {
      const name = "identity-document";
      await send({ uri, name, type: "passport", side: "front", countryCode });
      log.info("Document uploaded successfully");
      toast.success(t("success.uploaded"));
      advance(pageAfter("document"));
    } catch (error) {
      if (error instanceof FileTooLarge) return toast.error(t("error.fileTooLarge"));
      log.error("Upload error:", error);
      toastFailure(error, t("error.uploadFailed"));
    } finally {
      setBusy(false);
    }
  }
  const { showImagePicker } = useImagePickerActionSheet({
    onImageSelected: (uri) => void upload(uri),
  });

  return (
    <StepPage
      step="document"
      title={t("title")}
      action={
        <>
          <MainButton
            label={t(picture ? "buttons.upload" : "buttons.continue")}
            loading={isBusy}
            onPress={picture ? () => upload(picture) : showImagePicker}
          />
          {!!picture && (
            <Button variant="link" disabled={isBusy} onPress={() => setPicture(undefined)}>
              <Text>{twoSided("retake")}</Text>
            </Button>
          )}
        </>
      }
    >
      <Guidelines illustration={<IdIllustration />} heading={t("beforeContinuing")}>
        <Guideline lines={requirements.map((name) => t(`requirements.${name}`))} />
        <Guideline
          prohibited
          lines={[t("prohibited.noBlackAndWhite"), t("prohibited.noEditedOrExpired")]}
        />
      </Guidelines>
    </StepPage>
  );
}
