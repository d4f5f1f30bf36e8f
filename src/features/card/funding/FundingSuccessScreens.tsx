import { router } from "expo-router";
import { useHapticOnMount } from "@/core/haptics";
import { formatCurrency, isPositive } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { useRouteParams } from "@/ui/useRouteParams";
import { SuccessPage } from "../widgets/SuccessPage";

function FundingSuccess({ texts }: { texts: "topUp" | "withdraw" }) {
  const { t } = useTranslation("spend.card");
  const { amount = "", txHash = "" } = useRouteParams<{ amount?: string; txHash?: string }>();
  useHapticOnMount("success", txHash !== "" && isPositive(amount));
  return (
    <SuccessPage
      title={t(`${texts}.successTitle`, {
        amount: formatCurrency(isPositive(amount) ? amount : 0),
      })}
      text={t(`${texts}.successDescription`)}
      onClose={() => router.dismissTo("/spend")}
    />
  );
}

export const TopUpSuccessScreen = () => <FundingSuccess texts="topUp" />;
export const WithdrawSuccessScreen = () => <FundingSuccess texts="withdraw" />;
