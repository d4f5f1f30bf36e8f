import { useQuery } from "@tanstack/react-query";
import { keyService } from "@/core/keys/keyService";
import { useKeyState } from "@/core/keys/KeyServiceProvider";
import { logger } from "@/core/logger";
import { onlyOnDemand } from "@/core/repeatFailedReads";
import { useTranslation } from "@/i18n/i18n";

const log = logger.child({ component: "useSeedPhrase" });

export const seedPhraseKeys = {
  of: (walletId: string | undefined) => ["exportWallet", walletId] as const,
};

function exportPhrase(walletId: string | undefined) {
  if (!walletId) throw new Error("No wallet found");
  log.info("Exporting wallet", { walletId });
  return keyService.exportWallet(walletId);
}

export interface SeedPhraseState {
  seedPhrase: string | undefined;
  isLoading: boolean;
  error: Error | null;
  /** Exports the phrase again after a failure. Nothing else does. */
  retry?: (() => unknown) | undefined;
}

/**
 * The recovery phrase of the user's first wallet. It lives only in the query cache, which is emptied
 * when the user goes. No phrase, no loading and no error means that the user surely has no wallet.
 */
export function useSeedPhrase(): SeedPhraseState {
  const { t } = useTranslation("settings.exportWallet");
  const { session, wallets, walletsState } = useKeyState();
  const walletId = wallets[0]?.walletId;
  const { data, isPending, error, refetch } = useQuery({
    queryKey: seedPhraseKeys.of(walletId),
    queryFn: () => exportPhrase(walletId),
    enabled: !!walletId,
    staleTime: Infinity,
    gcTime: 300_000,
    retry: 1,
    meta: onlyOnDemand,
  });

  if (walletId) return { seedPhrase: data, isLoading: isPending, error, retry: refetch };

  const isLoading = walletsState === "loading";
  const isUnknown = !isLoading && (walletsState === "failed" || !session);
  return {
    seedPhrase: undefined,
    isLoading,
    error: isUnknown ? new Error(t("walletUnavailable")) : null,
  };
}
