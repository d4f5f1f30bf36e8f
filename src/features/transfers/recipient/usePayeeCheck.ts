import { useQuery } from "@tanstack/react-query";
import { useTranslation } from "@/i18n/i18n";
import { isSolanaChainId, type ChainId } from "@/wallet/chains";
import { findPayeeFault } from "@/wallet/payees";
import { accountKeys } from "@/wallet/queryKeys";

/** Asks whether an address that the user has typed can be paid. Failed reads are repeated. */
export function usePayeeCheck(address: string, chainId: ChainId, { enabled = true } = {}) {
  const { t } = useTranslation();
  const { data: fault, error } = useQuery({
    queryKey: accountKeys.payeeFault(chainId, address),
    queryFn: () => findPayeeFault(address, chainId),
    enabled,
    staleTime: 30_000,
  });
  const isLoading = enabled && fault === undefined;
  const network = isSolanaChainId(chainId) ? "invalidSolanaAddress" : "invalidEvmAddress";

  function findProblem() {
    if (fault) return t(`withdraw.validation.${fault === "usedUp" ? "usedAddress" : network}`);
    return isLoading && error ? t("p2pTransfer.confirm.checkFailed") : undefined;
  }
  return {
    /** Why the address can't be paid, or not yet. */
    problem: findProblem(),
    isLoading,
  };
}
