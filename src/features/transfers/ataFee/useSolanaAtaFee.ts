import { ceil, minus, times } from "@/i18n/format";
import { useWalletAddresses } from "@/wallet/addresses";
import { getSolanaChainId } from "@/wallet/chains";
import { useSpotPrice } from "@/wallet/tokens/prices";
import { findToken, useTokenSupported } from "@/wallet/tokens/registry";
import { useTokenAccount } from "./useTokenAccount";

/** The rent of an associated token account (ATA), in SOL. */
export const SOLANA_ATA_RENT_SOL = "0.00203928";

interface AtaFeeInput {
  /** A network type, or the backend's name of a chain. */
  chainType?: string | null | undefined;
  /** Finds the mint where `tokenMintAddress` is missing. */
  tokenSymbol?: string | null | undefined;
  tokenMintAddress?: string | null | undefined;
  amountUsd?: string | null | undefined;
  enabled?: boolean | undefined;
  /** Defaults to the user's own address. */
  ownerAddress?: string | null | undefined;
}

interface AtaFee {
  isSolana: boolean;
  /** The owner has no ATA for the token, so the transfer has to create one. */
  needsAtaCreation: boolean;
  /** The rent in dollars with two decimals; absent while the SOL price is unknown. */
  ataRentFeeUsd?: string | undefined;
  /** In dollars, the fee already taken out. Absent while the fee is unknown. */
  actualAmountReceived?: string | undefined;
  /** It isn't known yet whether a fee is due, or its price is first being read: wait before confirming. */
  isLoading: boolean;
  /** The chain couldn't be read. The query keeps retrying. */
  isError: boolean;
}

/** Whether a Solana transfer has to create an ATA, and what the recipient gets after its rent. */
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
  const isAsked = enabled && isSolana;
  const { tokenRegistry, isError: areTokensUnread } = useTokenSupported(chainId, {
    enabled: isAsked,
  });
  const owner = ownerAddress || solanaAddress;
  const mint =
    tokenMintAddress || findToken(tokenRegistry, chainId, { symbol: tokenSymbol })?.address;

  const account = useTokenAccount(mint, owner, { enabled: isAsked });
  const needsAtaCreation = account.exists === false;
  const price = useSpotPrice("SOL", { enabled: needsAtaCreation });

  const fee =
    needsAtaCreation && price.data ? ceil(times(SOLANA_ATA_RENT_SOL, price.data)) : undefined;
  const received = needsAtaCreation ? fee && amountUsd && minus(amountUsd, fee) : amountUsd;
  const isMintAwaited = isAsked && !mint && tokenRegistry === undefined;
  return {
    isSolana,
    needsAtaCreation,
    ataRentFeeUsd: fee,
    actualAmountReceived: received ?? undefined,
    isLoading: isMintAwaited || account.isLoading || (needsAtaCreation && price.isLoading),
    isError: account.isError || (isMintAwaited && areTokensUnread),
  };
}
