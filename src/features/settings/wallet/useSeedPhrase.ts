import { useQuery } from "@tanstack/react-query";
import { keyService } from "@/core/keys/keyService";
import { useKeyState } from "@/core/keys/KeyServiceProvider";
import { logger } from "@/core/logger";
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
}

/**
 * The recovery phrase of the user's first wallet. It lives only in the query cache, which is emptied
 * when the user goes. No phrase, no loading and no error means that the user surely has no wallet.
 */
export function useSeedPhrase(): SeedPhraseState {
  const { t } = useTranslation("settings.exportWallet");
  const { session, wallets, walletsState } = useKeyState();
  const walletId = wallets[0]?.walletId;
  const { data, isPending, error } = useQuery({
    queryKey: seedPhraseKeys.of(walletId),
    queryFn: () => exportPhrase(walletId),
    enabled: !!walletId,
    staleTime: Infinity,
    gcTime: 300_000,
    retry: 1,
  });

  // A phrase never changes, so a refetch that fails doesn't take it away.
  if (walletId) return { seedPhrase: data, isLoading: isPending, error: data ? null : error };

  const isLoading = walletsState === "loading";
  const isUnknown = !isLoading && (walletsState === "failed" || !session);
  return {
    seedPhrase: undefined,
    isLoading,
    error: isUnknown ? new Error(t("walletUnavailable")) : null,
  };
}
