import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useAtom } from "jotai";
import { logger } from "@/core/logger";
import { atomWithAsyncStorage } from "@/core/persistedAtom";
import { useMutation } from "@/core/useMutation";
import { appleWalletService } from "./service";

const log = logger.child({ hook: "useAppleWallet" });

/** The wallet's account identifier of each card, by the card's last four digits. */
const stored = atomWithAsyncStorage<{ identifiers: Record<string, string> }>("apple-wallet", {
  identifiers: {},
});
export const identifiersAtom = stored.fieldAtom("identifiers");
export const isWalletStoreHydratedAtom = stored.isHydratedAtom;

export const appleWalletKeys = {
  all: ["appleWallet"] as const,
  canAdd: () => ["appleWallet", "canAdd"] as const,
  status: (last4: string) => ["appleWallet", "status", last4] as const,
  canAddCard: (last4: string | undefined) => ["appleWallet", "canAddCard", last4] as const,
};

/** Adds the card to Apple Wallet from inside the app. Its checks run only when they are refetched. */
export function useAppleWallet(last4?: string) {
  const client = useQueryClient();
  const [identifiers, setIdentifiers] = useAtom(identifiersAtom);

  const canAdd = useQuery({
    queryKey: appleWalletKeys.canAdd(),
    queryFn: appleWalletService.canAddCard,
    staleTime: Infinity,
    enabled: false,
  });
  const walletStatus = useQuery({
    queryKey: appleWalletKeys.status(last4 ?? ""),
    queryFn: () => appleWalletService.isCardInWallet(last4 ?? ""),
    enabled: false,
  });
  const canAddThisCard = useQuery({
    queryKey: appleWalletKeys.canAddCard(last4),
    async queryFn() {
      const answer = await appleWalletService.canAddWithIdentifier(identifiers[last4 ?? ""]);
      log.info("Can add this card", { answer });
      return answer;
    },
    enabled: false,
  });

  const { mutate, isPending } = useMutation({
    async mutationFn() {
      log.info("addToWallet pressed", { last4 });
      await appleWalletService.initialize();
      const tokenization = await appleWalletService.initializeTokenization();
      const { primaryAccountIdentifier: identifier } = tokenization;
      log.info("Tokenization completed", { identifier });
      if (identifier && last4) await setIdentifiers((known) => ({ ...known, [last4]: identifier }));
      const mayAdd = await appleWalletService.canAddWithIdentifier(identifier);
      log.info("Can add with identifier", { mayAdd });
      if (!mayAdd) throw new Error("Card already in wallet");
      return appleWalletService.completeProvisioning(tokenization);
    },
    retry: false,
    onSuccess: () => client.invalidateQueries({ queryKey: appleWalletKeys.all }),
    onError: ({ message }) => log.error("Add to wallet failed", message),
  });

  return {
    // False until the checks have run, and nothing runs them while the app has no provisioning kit.
    showAddButton: canAdd.data === true && canAddThisCard.data === true,
    walletStatus,
    addToWallet: mutate,
    isLoading: isPending,
  };
}
