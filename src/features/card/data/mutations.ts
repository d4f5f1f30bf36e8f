import { useQueryClient, type QueryClient } from "@tanstack/react-query";
import { isRefused } from "@/core/api/errors";
import { sendOnce } from "@/core/api/sendOnce";
import { logger } from "@/core/logger";
import { stopKeeping } from "@/core/readAfterChanges";
import { useMutation } from "@/core/useMutation";
import { Loading } from "@/ui/loading/Loading";
import { toast } from "@/ui/toast/toast";
import { toastFailure } from "@/ui/toast/toastFailure";
import type { CardActivation, CardLimit, CardUpdate, IssuedCard } from "./model";
import { cardOperationKeys, keepCard, refreshCard, useCard, useUserBalances } from "./queries";
import { cardOperationService } from "./service";

const log = logger.child({ hook: "CardOperationHooks" });
const cardKey = cardOperationKeys.card();

/** Writes the changed card into the cache, so that no change waits for a refetch. */
function storeCard(client: QueryClient, card: IssuedCard) {
  const { id, status, limit, tokenWallets } = card;
  keepCard(client, card);
  client.setQueriesData<IssuedCard[]>({ queryKey: cardOperationKeys.cardsLists() }, (cards) =>
    cards?.map((other) => (other.id === id ? { ...other, status, limit, tokenWallets } : other)),
  );
}

async function activate(body: CardActivation) {
  return sendOnce({
    send: () => cardOperationService.activateCard(body),
    // A refusal may only mean that an earlier attempt, whose reply was lost, has activated the card.
    checkAfterRefusal: true,
    async check() {
      const card = await cardOperationService.getCard(true);
      return card?.status === "active" ? card : null;
    },
  });
}

export function useActivateCard() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: activate,
    retry: false,
    onSuccess(card) {
      log.info("Card activated successfully", { id: card.id });
      storeCard(client, card);
    },
    onError(error) {
      log.error("Failed to activate card", error);
      toastFailure(error, "Failed to activate card");
    },
  });
}

/** Every change of status, limit or billing address. It reports failures; callers add a success toast. */
export function useUpdateCard() {
  const client = useQueryClient();
  return useMutation({
    mutationKey: cardKey,
    mutationFn: cardOperationService.updateCard,
    retry: false,
    async onMutate({ status, limit, billing }: CardUpdate) {
      log.info("Updating card", { status, limit, hasBilling: !!billing });
      Loading.show();
      await client.cancelQueries({ queryKey: cardKey });
      const snapshot = client.getQueryData<IssuedCard | null>(cardKey);
      if (snapshot) {
        client.setQueryData(cardKey, {
          ...snapshot,
          ...(status && { status }),
          ...(limit && { limit }),
        });
      }
      return { snapshot };
    },
    onSuccess(card) {
      log.info("Card updated successfully");
      storeCard(client, card);
    },
    onError(error, { status }, context) {
      if (context?.snapshot) client.setQueryData(cardKey, context.snapshot);
      log.error("Failed to update card", error);
      toastFailure(error, "Failed to update card. Please try again.");
      if (isRefused(error)) return;
      // The change may have been made and only its reply lost. Nobody may take a live card for frozen.
      if (status === "active") stopKeeping(client, cardKey);
      void refreshCard(client);
    },
    onSettled: () => Loading.hide(),
  });
}

export function useToggleCardLock() {
  const card = useCard().data;
  const { mutateAsync, isPending } = useUpdateCard();
  const isLocked = card?.status === "locked";

  async function toggleLock(lock = !isLocked) {
    if (!card) return;
    try {
      await mutateAsync({ status: lock ? "locked" : "active" });
      toast.success(`Card ${lock ? "locked" : "unlocked"} successfully`);
    } catch {
      // The update has told the user.
    }
  }
  return { toggleLock, isLocked, isPending };
}

export function useUpdateCardLimit() {
  const { mutateAsync } = useUpdateCard();
  return useMutation({
    mutationFn: (limit: CardLimit) => mutateAsync({ limit }),
    retry: false,
    onSuccess: () => toast.success("Card limit updated successfully"),
  });
}

/** The card, its balances and the ways to change it. The balances are polled while this is in front. */
export function useCardOperations() {
  const { data: card, isLoading, error, refetch } = useCard();
  const balances = useUserBalances();
  const update = useUpdateCard();
  const lock = useToggleCardLock();
  const limit = useUpdateCardLimit();
  return {
    card,
    balances: balances.data,
    isLoading: isLoading || balances.isLoading,
    error,
    refetch,
    isActive: card?.status === "active",
    isLocked: lock.isLocked,
    isCanceled: card?.status === "canceled",
    isNotActivated: card?.status === "notActivated",
    canActivate: card?.status === "notActivated",
    toggleLock: lock.toggleLock,
    updateLimit: limit.mutateAsync,
    updateCard: update.mutateAsync,
    isUpdating: update.isPending,
    isToggling: lock.isPending,
    isUpdatingLimit: limit.isPending,
    formatCardNumber: () => (card ? cardOperationService.formatCardNumber(card.last4) : ""),
  };
}
