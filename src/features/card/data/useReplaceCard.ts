import { useMutation, useQueryClient } from "@tanstack/react-query";
import { router } from "expo-router";
import { analyticsService } from "@/core/analytics/analyticsService";
import { ApiError, errorMessage, isRefused } from "@/core/api/errors";
import { i18n } from "@/i18n/i18n";
import { toast } from "@/ui/toast/toast";
import { cardTransactionKeys } from "../transactions/queries";
import { appleWalletKeys } from "../wallet/queries";
import { cardOperationKeys, requestCardsSync, requestCardSync, useCard } from "./queries";
import { executeCardReplace } from "./replacement";

/** Replaces the current card and returns to the spend tab. The reasons go to analytics only. */
export function useReplaceCard() {
  const client = useQueryClient();
  const oldCardId = useCard().data?.id;
  const markStale = (queryKey: readonly unknown[]) => void client.invalidateQueries({ queryKey });

  return useMutation({
    mutationFn: (_request: { reasons: string[] }) => executeCardReplace(oldCardId),
    retry: false,
    onSuccess({ newCard, oldCardCancelFailed }, { reasons }) {
      client.removeQueries({ queryKey: cardOperationKeys.allSecrets() });
      client.removeQueries({ queryKey: cardOperationKeys.allPins() });
      if (newCard) {
        client.setQueryData(cardOperationKeys.card(), newCard);
      } else {
        requestCardSync();
        markStale(cardOperationKeys.card());
      }
      requestCardsSync();
      markStale(cardOperationKeys.cardsLists());
      markStale(cardOperationKeys.balances());
      markStale(cardTransactionKeys.all);
      markStale(appleWalletKeys.all);

      router.dismissTo({ pathname: "/(app)/(tabs)/spend", params: { showReplacementNotice: "1" } });
      if (oldCardCancelFailed)
        toast.info(i18n.translate("spend.card.replace.partialSuccessNotice"));
      void analyticsService.logCustomEvent("card_replace_succeeded", {
        newStatus: newCard?.status ?? null,
        oldCardCancelFailed,
        reasons,
      });
    },
    onError(error, { reasons }) {
      toast.error(errorMessage(error, i18n.translate("common.error")));
      void analyticsService.logCustomEvent("card_replace_failed", {
        errorCode: error instanceof ApiError ? error.errorCode : undefined,
        reasons,
      });
      if (!isRefused(error)) markStale(cardOperationKeys.all);
    },
  });
}
