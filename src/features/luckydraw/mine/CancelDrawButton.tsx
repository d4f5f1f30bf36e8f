import { useQueryClient } from "@tanstack/react-query";
import { useNavigation } from "expo-router";
import { explainFailure } from "@/core/api/explainFailure";
import { keepChange } from "@/core/readAfterChanges";
import { systemAlert } from "@/device/systemAlert";
import { useTranslation, type Language } from "@/i18n/i18n";
import { goBack } from "@/ui/goBack";
import { LoaderButton } from "@/ui/LoaderButton";
import { Text } from "@/ui/Text";
import type { LuckyDrawGroup } from "../model";
import { useCancelActiveGroup } from "../mutations";
import { luckyDrawKeys } from "../queries";
import { useDrawWallet } from "../useDrawWallet";

interface CancelDrawButtonProps {
  group: LuckyDrawGroup;
  /** For a page whose texts are English in every language. */
  alertLanguage?: Language;
}

/** Asks first, then has the backend return what is unclaimed. */
export function CancelDrawButton({ group, alertLanguage }: CancelDrawButtonProps) {
  const { t } = useTranslation("luckyDrawDetail");
  const language = alertLanguage && { lng: alertLanguage };
  const client = useQueryClient();
  const navigation = useNavigation();
  const cancellation = useCancelActiveGroup();
  const { refreshAfterPayout } = useDrawWallet(group.chainType);

  function leave() {
    // The user may have moved on while the request ran.
    if (navigation.isFocused()) goBack();
  }

  async function cancel() {
    try {
      await cancellation.mutateAsync(group.id);
      keepChange<LuckyDrawGroup | null>(
        client,
        luckyDrawKeys.groupInfo(group.shareCode),
        (read) => read && { ...read, status: "CANCEL" },
      );
      systemAlert(t("cancelSuccessTitle", language), t("cancelSuccessMessage", language), [
        { onPress: leave },
      ]);
    } catch (error) {
      const own = {
        title: t("cancelErrorTitle", language),
        message: t("cancelErrorMessage", language),
      };
      const { title, message } = explainFailure(error, own, language);
      systemAlert(title, message);
    }
    refreshAfterPayout();
  }

  const confirm = () =>
    systemAlert(t("cancelAlertTitle", language), t("cancelAlertMessage", language), [
      { text: t("cancelAlertNo", language), style: "cancel" },
      { text: t("cancelAlertYes", language), style: "destructive", onPress: () => void cancel() },
    ]);

  return (
    <LoaderButton variant="ghost" loading={cancellation.isPending} onPress={confirm}>
      <Text className="text-sm text-error-700">{t("disableDrawTitle")}</Text>
    </LoaderButton>
  );
}
