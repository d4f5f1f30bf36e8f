import { useQuery } from "@tanstack/react-query";
import { getSolanaChainId } from "@/wallet/chains";
import { hasAta } from "@/wallet/solana/reads";
import { accountKeys } from "@/wallet/queryKeys";

/** Whether the owner has an ATA for a token. Failed reads are retried. */
export function useTokenAccount(mint = "", owner = "", { enabled = true } = {}) {
  const isAsked = enabled && mint !== "" && owner !== "";
  const { data: exists, error } = useQuery({
    queryKey: accountKeys.hasTokenAccount(mint, owner),
    queryFn: () => hasAta(mint, owner, getSolanaChainId()),
    enabled: isAsked,
    staleTime: 30_000,
    gcTime: 300_000,
  });
  const isAwaited = isAsked && exists === undefined;
  return {
    /** Undefined until the chain has answered. */
    exists: isAsked ? exists : undefined,
    isLoading: isAwaited,
    isError: isAwaited && error !== null,
  };
}
