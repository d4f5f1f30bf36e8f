import { useQueryClient } from "@tanstack/react-query";
import { router } from "expo-router";
import { useState } from "react";
import { analyticsService } from "@/core/analytics/analyticsService";
import { ApiError, isRefused } from "@/core/api/errors";
import { explainFailure } from "@/core/api/explainFailure";
import { UnconfirmedRequest } from "@/core/api/sendOnce";
import { useMutation } from "@/core/useMutation";
import { i18n } from "@/i18n/i18n";
import { toast } from "@/ui/toast/toast";
import { cardTransactionKeys } from "../transactions/queries";
import { appleWalletKeys } from "../wallet/queries";
import {
  cardOperationKeys,
  keepCard,
  refreshCard,
  requestCardsSync,
  requestCardSync,
  useCard,
} from "./queries";
import { executeCardReplace } from "./replacement";

/** Returns to the spend tab, which tells that the new card is ready. */
export const showNewCard = () =>
  router.dismissTo({ pathname: "/(app)/(tabs)/spend", params: { showReplacementNotice: "1" } });

/** Replaces the current card. The reasons go to analytics only. */
export function useReplaceCard(onReplaced = showNewCard) {
  const client = useQueryClient();
  // A later read may bring the new card already, and another press must not replace that one.
  const [oldCardId] = useState(useCard().data?.id);
  const markStale = (queryKey: readonly unknown[]) => void client.invalidateQueries({ queryKey });

  function forgetSecrets() {
    client.removeQueries({ queryKey: cardOperationKeys.allSecrets() });
    client.removeQueries({ queryKey: cardOperationKeys.allPins() });
  }

  return useMutation({
    mutationFn: (_request: { reasons: string[] }) => executeCardReplace(oldCardId),
    retry: false,
    onSuccess({ newCard, oldCardCancelFailed }, { reasons }) {
      forgetSecrets();
      if (newCard) {
        keepCard(client, newCard, oldCardId);
      } else {
        requestCardSync();
        markStale(cardOperationKeys.card());
      }
      requestCardsSync();
      markStale(cardOperationKeys.cardsLists());
      markStale(cardOperationKeys.balances());
      markStale(cardTransactionKeys.all);
      markStale(appleWalletKeys.all);

      onReplaced();
      if (oldCardCancelFailed)
        toast.info(i18n.translate("spend.card.replace.partialSuccessNotice"));
      void analyticsService.logCustomEvent("card_replace_succeeded", {
        newStatus: newCard?.status ?? null,
        oldCardCancelFailed,
        reasons,
      });
    },
    onError(error, { reasons }) {
      if (error instanceof UnconfirmedRequest) {
        toast.info(i18n.translate("spend.card.replace.unconfirmed"));
      } else {
        const own = { title: "", message: i18n.translate("spend.card.topUp.tryAgainLater") };
        toast.error(explainFailure(error, own).message);
      }
      void analyticsService.logCustomEvent("card_replace_failed", {
        errorCode: error instanceof ApiError ? error.errorCode : undefined,
        reasons,
      });
      if (isRefused(error)) return;
      forgetSecrets();
      requestCardSync();
      requestCardsSync();
      void refreshCard(client);
    },
  });
}
