import type { ChainTransfer } from "../chains/transfers";

export interface Transfer extends ChainTransfer {
  /** When absent, the flags come from the flag rules or the transaction's other records. */
  flags?: string[];
}

export type Transaction = Pick<Transfer, "networkId" | "transactionHash" | "time">;

/** Amounts are in base units, chains are known by their CCTP domain. */
export interface CctpBurn extends Transaction {
  burnToken: string;
  depositor: string;
  amount: bigint;
  maxFee: bigint;
  mintRecipient: string;
  destinationDomain: number;
}

export interface CctpClaim extends Transaction {
  mintToken: string;
  mintRecipient: string;
  amount: bigint;
  feeCollected: bigint;
  sender: string;
  sourceDomain: number;
}

export interface Exchange extends Transaction {
  fromToken: string;
  fromOwner: string;
  fromAmount: bigint;
  toToken: string;
  toOwner: string;
  toAmount: bigint;
  /** The name of the venue. */
  swapSource: string;
}
