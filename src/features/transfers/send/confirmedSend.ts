import { div, isPositive, isStableCoin } from "@/i18n/format";
import type { ChainId } from "@/wallet/chains";
import { createHandOver } from "@/wallet/payments/handOver";

/**
 * The send as the user confirmed it. Exactly this record is paid. No type asks for it, but a new field must also be
 * shown in `TransferConfirmBottomSheet`, and emptied by `emptyForm`, or it goes along with the next payment.
 */
export interface ConfirmedSend {
  /** In dollars. */
  amount: string;
  recipientAddress: string;
  /** What texts call the recipient: "@bo", or the address. */
  username: string;
  chainId: ChainId;
  networkName: string;
  tokenSymbol: string;
  tokenPrice: string | null;
  /** Empties the form, and returns what fills it in again. */
  emptyForm: () => () => void;
}

export const confirmedSend = createHandOver<ConfirmedSend>();

/** Converts dollars to tokens. Empty without a price, so that dollars are never sent as tokens. */
export function tokensFor(
  amount: string,
  tokenSymbol: string,
  tokenPrice: string | null | undefined,
): string {
  if (isStableCoin(tokenSymbol)) return amount;
  return tokenPrice && isPositive(tokenPrice) ? div(amount, tokenPrice) : "";
}
