import { useQueryClient } from "@tanstack/react-query";
import { Redirect, useNavigationContainerRef, useRouter } from "expo-router";
import { useEffect } from "react";
import { useTranslation } from "@/i18n/i18n";
import { goBack } from "@/ui/goBack";
import { useRouteParams } from "@/ui/useRouteParams";
import { StatusIcon } from "@/wallet/payments/ResultView";
import { balanceKeys } from "@/wallet/queryKeys";
import { getIntentLatestStatus, isUnsuccessful, newestFirst, type Trade } from "../intents/model";
import { useOnramperIntent } from "../intents/queries";
import { useFreshIntents } from "../intents/useFreshIntents";
import { usePollInterval } from "../intents/usePollInterval";
import { useBuy } from "../widget/useWidget";
import { ProcessingAnimation } from "./ProcessingAnimation";
import { TransactionStatusScreen } from "./TransactionStatusScreen";

/** Follows a purchase, and replaces itself with its result. */
export function OnramperProcessingScreen() {
  const { t } = useTranslation();
  const { partnerContext = "" } = useRouteParams<{ partnerContext?: string }>();
  const pollInterval = usePollInterval();
  const { data: intent } = useOnramperIntent(partnerContext, {
    refetchInterval: ({ state }) =>
      pollInterval([state.data ? getIntentLatestStatus(state.data) : "new"]),
  });
  const status = intent && getIntentLatestStatus(intent);
  useFreshIntents(status);

  if (isUnsuccessful(status)) return <Redirect href="/account/onramper-status/failed" />;
  if (intent && status === "completed") {
    const [report] = newestFirst(intent.webhooks, ({ updatedAt }) => updatedAt);
    const params = {
      outAmount: String(report?.outAmount ?? ""),
      sourceCurrency: report?.sourceCurrency ?? "",
      targetCurrency: report?.targetCurrency ?? "",
      inAmount: String(report?.inAmount ?? ""),
    };
    return <Redirect href={{ pathname: "/account/onramper-status/success", params }} />;
  }
  return (
    <TransactionStatusScreen
      illustration={<ProcessingAnimation />}
      title={t("addMoney.onramper.processingTitle")}
      subtitle={t("addMoney.onramper.processingSubtitle")}
      onClose={goBack}
    />
  );
}

export function OnramperSuccessScreen() {
  const { t } = useTranslation();
  const router = useRouter();
  const container = useNavigationContainerRef();
  const client = useQueryClient();
  const { buy } = useBuy();
  const trade = useRouteParams<Partial<Record<keyof Trade, string>>>();
  const { outAmount = "", inAmount: fiat, sourceCurrency: currency } = trade;
  useEffect(() => {
    void client.invalidateQueries({ queryKey: balanceKeys.portfolios });
    void client.invalidateQueries({ queryKey: balanceKeys.chainAssets });
  }, [client]);

  const buyMore = () => {
    // A purchase belongs to the screen in front, which this one is about to leave.
    const stop = container.addListener("state", () => {
      stop();
      buy();
    });
    router.dismissTo("/account/account-detail");
  };
  return (
    <TransactionStatusScreen
      illustration={<StatusIcon status="confirmed" />}
      title={t("addMoney.onramper.successTitle", { amount: outAmount })}
      subtitle={fiat && currency && t("addMoney.onramper.successSubtitle", { fiat, currency })}
      primaryButton={{ label: t("addMoney.onramper.buyMore"), onPress: buyMore }}
      secondaryButton={{ label: t("addMoney.onramper.close"), onPress: goBack }}
      onClose={goBack}
    />
  );
}

export function OnramperFailedScreen() {
  const { t } = useTranslation();
  const router = useRouter();
  const retry = () => router.dismissTo("/account/wallet/deposit");
  return (
    <TransactionStatusScreen
      illustration={<StatusIcon status="failed" />}
      title={t("addMoney.onramper.failedTitle")}
      subtitle={t("addMoney.onramper.failedSubtitle")}
      primaryButton={{ label: t("addMoney.onramper.retryBuy"), onPress: retry }}
      onClose={retry}
    />
  );
}
