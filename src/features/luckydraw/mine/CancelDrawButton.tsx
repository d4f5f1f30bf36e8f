import { errorMessage } from "@/core/api/errors";
import { systemAlert } from "@/device/systemAlert";
import { useTranslation } from "@/i18n/i18n";
import { goBack } from "@/ui/goBack";
import { LoaderButton } from "@/ui/LoaderButton";
import { Text } from "@/ui/Text";
import type { LuckyDrawGroup } from "../model";
import { useCancelActiveGroup } from "../mutations";
import { useDrawWallet } from "../useDrawWallet";

/** Asks first, then has the backend return what is unclaimed. */
export function CancelDrawButton({ group }: { group: LuckyDrawGroup }) {
  const { t } = useTranslation("luckyDrawDetail");
  const cancellation = useCancelActiveGroup();
  const { refreshAfterPayout } = useDrawWallet(group.chainType);

  async function cancel() {
    try {
      await cancellation.mutateAsync(group.id);
      systemAlert(t("cancelSuccessTitle"), t("cancelSuccessMessage"), [{ onPress: goBack }]);
    } catch (error) {
      systemAlert(t("cancelErrorTitle"), errorMessage(error, t("cancelErrorMessage")));
    }
    refreshAfterPayout();
  }

  const confirm = () =>
    systemAlert(t("cancelAlertTitle"), t("cancelAlertMessage"), [
      { text: t("cancelAlertNo"), style: "cancel" },
      { text: t("cancelAlertYes"), style: "destructive", onPress: () => void cancel() },
    ]);

  return (
    <LoaderButton variant="ghost" loading={cancellation.isPending} onPress={confirm}>
      <Text className="text-sm text-error-700">{t("disableDrawTitle")}</Text>
    </LoaderButton>
  );
}
