import type { ChainId } from "@/wallet/chains";
import { createHandOver } from "@/wallet/payments/handOver";

/** The withdrawal as the user confirmed it. Exactly this record is paid. */
export interface ConfirmedWithdrawal {
  chainId: ChainId;
  tokenSymbol: string;
  /** In whole tokens. */
  amount: string;
  walletAddress: string;
  /** Empties the form, and returns what fills it in again. */
  emptyForm: () => () => void;
}

export const confirmedWithdrawal = createHandOver<ConfirmedWithdrawal>();
