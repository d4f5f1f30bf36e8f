import { router } from "expo-router";
import { useState } from "react";
import { logger } from "@/core/logger";
import { pageAfter } from "@/features/card/applicationRecord/steps";
import { useTranslation } from "@/i18n/i18n";
import { goBack } from "@/ui/goBack";
import { toast } from "@/ui/toast/toast";
import { toastFailure } from "@/ui/toast/toastFailure";
import { useWhenInFront } from "@/ui/useWhenInFront";
import { Capture } from "./Capture";
import { FileTooLarge } from "./upload";
import { useSendPicture } from "./useSendPicture";

const log = logger.child({ page: "SelfieCaptureScreen" });

export function SelfieCaptureScreen() {
  const { t } = useTranslation("cardApplication.selfieCapture");
  const whenInFront = useWhenInFront();
  const send = useSendPicture({
    onError: (error) => log.error("Selfie upload failed:", error),
  });
  const [isBusy, setBusy] = useState(false);

  async function handleSubmit(uri: string) {
    setBusy(true);
    log.info("uploading selfie", { uri });
    try {
      await send({ uri, name: "identity-selfie", type: "selfie", side: "front" });
      whenInFront(() => router.replace(pageAfter("selfie")));
      toast.success(t("success.uploaded"));
    } catch (error) {
      if (error instanceof FileTooLarge) return toast.error(t("error.fileTooLarge"));
      log.error("Failed to upload selfie:", error);
      whenInFront(goBack);
      toastFailure(error, t("error.uploadFailed"));
    } finally {
      setBusy(false);
    }
  }

  return (
    <Capture
      subject="selfie"
      log={log}
      isSubmitting={isBusy}
      onSubmit={(uri) => void handleSubmit(uri)}
    />
  );
}
