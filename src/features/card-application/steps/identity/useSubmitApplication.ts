import type { ApiError } from "@/core/api/errors";
import { logger } from "@/core/logger";
import { pageAfter } from "@/features/card/applicationRecord/steps";
import { useTranslation } from "@/i18n/i18n";
import { toast } from "@/ui/toast/toast";
import { toastFailure } from "@/ui/toast/toastFailure";
import { useAdvance } from "@/ui/useAdvance";
import { useSaveAndKeep } from "../../flow/useSaveAndKeep";
import type { Identity } from "./rules";

const log = logger.child({ screen: "IdentityVerification" });

/** Saves the identity step and commits the whole application to the card platform. */
export function useSubmitApplication() {
  const { t } = useTranslation("cardApplication.identityVerification");
  const { mutateAsync: save, isPending } = useSaveAndKeep();
  const advance = useAdvance();

  function reportFailure(error: unknown) {
    const { status, code = status, errorCode } = error as Partial<ApiError>;
    // The message stays out of the log, because it may repeat the ID number.
    log.error("Error updating application:", { code, errorCode });
    let title = t("error.saveFailed");
    if (code === 400) title = t("validation.invalidData");
    if (code === 404) title = t("validation.applicationNotFound");
    toastFailure(error, title, t("error.submitFailed"));
  }

  async function submitApplication(identity: Identity) {
    let record;
    try {
      record = await save({ ...identity, isTermsOfServiceAccepted: true, commitToVevozavo: true });
    } catch (error) {
      return reportFailure(error);
    }
    const { status, error } = record.metadata?.commitToVevozavo ?? {};
    if (status === 200) {
      toast.success(t("success.submitted"));
      return advance(pageAfter("identity", identity.uploadIdType));
    }
    // The card platform's reason may quote the ID number too.
    log.error("VevoZavo submission failed:", { status });
    toast.error(typeof error === "string" && error ? error : t("error.vevozavoFailed"));
  }

  return { submitApplication, isBusy: isPending };
}
