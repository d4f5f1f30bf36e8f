import type { Address, Hex } from "viem";
import { rawMessageOf } from "@/core/api/errors";
import { i18n } from "@/i18n/i18n";
import type { PaymentId } from "./paymentId";

/** What the chain can be asked for to learn how a payment ended. */
export type Trace =
  /**
   * Base: user operations that share one nonce, so that at most one of them can land. `isAccepted` once
   * the bundler has taken one, which it may still drop. Those in `voids` pay nothing, so the payment has
   * failed if one of them lands.
   */
  | {
      operations: Hex[];
      voids?: Hex[] | undefined;
      nonce: string;
      isAccepted?: boolean | undefined;
      /** Where a node finds them: the account, and a block from before the first one left. */
      origin?: { sender: Address; block: number } | undefined;
    }
  /** Solana: the transaction can't land after `lastValidBlockHeight`. */
  | { signature: string; lastValidBlockHeight: number }
  /** Solana, before the backend has named the transaction: an account that only it creates. */
  | { account: string; lastValidBlockHeight: number }
  /** The same without such an account: the user's own signature identifies the transaction. */
  | { signer: string; userSignature: string; fromSlot: number; lastValidBlockHeight: number };

/** Writes the trace to the journal. A payment must not leave the device before this resolves. */
export type RecordTrace = (trace: Trace) => Promise<void>;

export interface Confirmation {
  /** The transaction's hash; on Solana its signature. */
  hash: string;
  /** Base only. */
  userOpHash?: Hex | undefined;
}

/** The chain's final word on a payment: confirmed, or failed for the reason given. */
export type ChainResult = Confirmation | { reason: string };

export interface ChainTransferResult extends Confirmation {
  /** True when the backend paid the network fee. */
  paymasterUsed: boolean;
}

/** The three ways in which a payment ends for the code that asked for it. */
export type PaymentOutcome =
  | ({ status: "confirmed" } & Confirmation)
  | { status: "failed"; error: PaymentFailed }
  | {
      status: "unknown";
      /** The journal entry that `useFollowedOutcome` follows. */
      payment: PaymentId;
      /** True when the bundler or the node has acknowledged the payment. */
      accepted: boolean;
      /** Solana only: on Base the transaction is not known before it lands. */
      hash?: string | undefined;
      error: OutcomeUnknown;
    };

/** It is certain that no money moved, so the payment may be made again. */
export class PaymentFailed extends Error {
  override name = "PaymentFailed";
  /** viem's short message for users, if the cause has one. */
  readonly shortMessage: string | undefined;
  /** In a batch on Solana: the transfers that were confirmed before this one. */
  made: ChainTransferResult[] = [];

  constructor(reason: unknown) {
    super(
      typeof reason === "string" ? reason : rawMessageOf(reason, "An unexpected error occurred"),
      { cause: reason },
    );
    const { shortMessage } = (reason ?? {}) as { shortMessage?: unknown };
    this.shortMessage = typeof shortMessage === "string" ? shortMessage : undefined;
  }
}

/** The phone was asleep for too long between the user's consent and the moment to send. */
export class ConfirmedTooLongAgo extends PaymentFailed {}

interface UnknownDetails {
  accepted: boolean;
  operation?: Hex | undefined;
  signature?: string | undefined;
  /** Why a further attempt failed while an earlier one is still open. */
  cause?: unknown;
}

/** The payment has left the device and may still land, so it must not be made again. */
export class OutcomeUnknown extends Error {
  override name = "OutcomeUnknown";
  /** In a batch on Solana: the transfers that were confirmed before this one. */
  made: ChainTransferResult[] = [];
  /** True when the bundler or the node has acknowledged the payment. */
  readonly accepted: boolean;
  /** Base: the hash of the user operation. */
  readonly operation: Hex | undefined;
  /** Solana: the transaction's signature. */
  readonly signature: string | undefined;

  constructor({ accepted, operation, signature, cause }: UnknownDetails) {
    super(i18n.t("p2pTransfer.checking.title"), { cause });
    this.accepted = accepted;
    this.operation = operation;
    this.signature = signature;
  }
}

/** Runs work that comes before anything leaves the device, so any error in it is a `PaymentFailed`. */
export async function beforeSending<Result>(work: () => Promise<Result>): Promise<Result> {
  try {
    return await work();
  } catch (error) {
    throw error instanceof PaymentFailed ? error : new PaymentFailed(error);
  }
}

export const outcomeOfResult = (result: ChainResult): PaymentOutcome =>
  "hash" in result
    ? { status: "confirmed", ...result }
    : { status: "failed", error: new PaymentFailed(result.reason) };

/** Only `PaymentFailed` proves that nothing moved; every other error leaves the payment open. */
export function outcomeOfError(thrown: unknown, { flow, id }: PaymentId): PaymentOutcome {
  if (thrown instanceof PaymentFailed) return { status: "failed", error: thrown };
  const error =
    thrown instanceof OutcomeUnknown
      ? thrown
      : new OutcomeUnknown({ accepted: false, cause: thrown });
  const { accepted, signature } = error;
  return { status: "unknown", payment: { flow, id }, accepted, hash: signature, error };
}
