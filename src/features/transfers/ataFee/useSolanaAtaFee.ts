import { useQuery } from "@tanstack/react-query";
import { ceil, minus, times } from "@/i18n/format";
import { useWalletAddresses } from "@/wallet/addresses";
import { getSolanaChainId } from "@/wallet/chains";
import { hasAta } from "@/wallet/solana/reads";
import { useSpotPrice } from "@/wallet/tokens/prices";
import { findToken, useTokenSupported } from "@/wallet/tokens/registry";

/** What it costs to open an account for a token on Solana, in SOL. */
export const SOLANA_ATA_RENT_SOL = "0.00203928";

interface AtaFeeInput {
  /** A network type, or the backend's name of a chain. */
  chainType?: string | null | undefined;
  /** Finds the mint where `tokenMintAddress` is missing. */
  tokenSymbol?: string | null | undefined;
  tokenMintAddress?: string | null | undefined;
  amountUsd?: string | null | undefined;
  enabled?: boolean | undefined;
  /** The user's own address unless told otherwise. */
  ownerAddress?: string | null | undefined;
}

interface AtaFee {
  isSolana: boolean;
  /** The owner has no account for the token, so the transfer has to open one. */
  needsAtaCreation: boolean;
  /** What that costs, in dollars with two decimals; absent while nobody knows what SOL is worth. */
  ataRentFeeUsd?: string | undefined;
  /** In dollars, the fee already taken out. */
  actualAmountReceived?: string | undefined;
  /** Whether it is still open if a fee is due: nobody may be asked to confirm before it is known. */
  isLoading: boolean;
  /** The chain could not be asked. It is asked again by itself. */
  isError: boolean;
}

const pause = 5000;

/** Whether a transfer on Solana opens an account for its token, and what is left of the amount then. */
export function useSolanaAtaFee({
  chainType,
  tokenSymbol,
  tokenMintAddress,
  amountUsd,
  enabled = true,
  ownerAddress,
}: AtaFeeInput): AtaFee {
  const chainId = getSolanaChainId();
  const isSolana = chainType?.toUpperCase().includes("SOLANA") ?? false;
  const { solanaAddress } = useWalletAddresses();
  const { tokenRegistry, isLoading: areTokensLoading } = useTokenSupported(chainId);
  const owner = ownerAddress || solanaAddress;
  const mint =
    tokenMintAddress || findToken(tokenRegistry, chainId, { symbol: tokenSymbol })?.address;

  const isAsked = enabled && isSolana && Boolean(owner && mint);
  const { data: exists, isError } = useQuery({
    queryKey: ["solana", "hasAta", mint, owner],
    queryFn: () => hasAta(mint!, owner!, chainId),
    enabled: isAsked,
    staleTime: 30_000,
    gcTime: 300_000,
    refetchInterval: ({ state }) => state.status === "error" && pause,
  });
  const needsAtaCreation = isAsked && exists === false;
  const price = useSpotPrice("SOL", { enabled: needsAtaCreation });

  const fee =
    needsAtaCreation && price.data ? ceil(times(SOLANA_ATA_RENT_SOL, price.data)) : undefined;
  const isMintAwaited = enabled && isSolana && !mint && areTokensLoading;
  return {
    isSolana,
    needsAtaCreation,
    ataRentFeeUsd: fee,
    actualAmountReceived: (fee && amountUsd ? minus(amountUsd, fee) : amountUsd) ?? undefined,
    isLoading:
      isMintAwaited || (isAsked && exists === undefined) || (needsAtaCreation && price.isLoading),
    isError: isAsked && exists === undefined && isError,
  };
}
