import { useQuery } from "@tanstack/react-query";
import { Answer } from "@/core/api/errors";
import { getSolanaChainId } from "@/wallet/chains";
import { hasAta } from "@/wallet/solana/reads";
import { accountKeys } from "@/wallet/queryKeys";

/** An off-curve address, such as a token account, has no private key. Tokens sent to it are lost. */
const throwAnswer = (error: Error) => {
  throw error.name === "TokenOwnerOffCurveError" ? new Answer("Not a wallet") : error;
};

/** Whether the owner has an ATA for a token. Failed reads are retried. */
export function useTokenAccount(mint = "", owner = "", { enabled = true } = {}) {
  const isAsked = enabled && mint !== "" && owner !== "";
  const { data: exists, error } = useQuery({
    queryKey: accountKeys.hasTokenAccount(mint, owner),
    queryFn: () => hasAta(mint, owner, getSolanaChainId()).catch(throwAnswer),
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
    isNoWallet: isAwaited && error instanceof Answer,
  };
}
