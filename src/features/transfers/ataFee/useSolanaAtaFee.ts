import { ceil, minus, times } from "@/i18n/format";
import { useWalletAddresses } from "@/wallet/addresses";
import { getSolanaChainId } from "@/wallet/chains";
import { useSpotPrice } from "@/wallet/tokens/prices";
import { findToken, useTokenSupported } from "@/wallet/tokens/registry";
import { useTokenAccount } from "./useTokenAccount";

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
  /** The owner's address is none that tokens can be sent to. */
  isNoWallet: boolean;
}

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

  const account = useTokenAccount(mint, owner, { enabled: enabled && isSolana });
  const needsAtaCreation = account.exists === false;
  const price = useSpotPrice("SOL", { enabled: needsAtaCreation });

  const fee =
    needsAtaCreation && price.data ? ceil(times(SOLANA_ATA_RENT_SOL, price.data)) : undefined;
  const isMintAwaited = enabled && isSolana && !mint && areTokensLoading;
  return {
    isSolana,
    needsAtaCreation,
    ataRentFeeUsd: fee,
    actualAmountReceived: (fee && amountUsd ? minus(amountUsd, fee) : amountUsd) ?? undefined,
    isLoading: isMintAwaited || account.isLoading || (needsAtaCreation && price.isLoading),
    isError: account.isError,
    isNoWallet: account.isNoWallet,
  };
}
