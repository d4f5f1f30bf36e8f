import type { Hex } from "viem";
import { errorMessage } from "@/core/api/errors";

/*
 * Whatever sends money gives the hash of a payment that is confirmed, or throws one of these two.
 */

/** What a chain can be asked for, to learn how a payment ended. */
export type Trace =
  /** On Base: operations under one nonce, of which the chain takes only one. */
  | { operations: Hex[]; nonce: string }
  /** On Solana: after the block height the transaction can't land any more. */
  | { signature: string; lastValidBlockHeight: number }
  /** On Solana, where the backend signs last: an account that the transaction opens. */
  | { account: string; lastValidBlockHeight: number };

/** Writes down what the chain can be asked for. Nothing may leave the device before it is done. */
export type Begin = (trace: Trace) => Promise<void>;

/** A confirmed payment. */
export interface ChainTransferResult {
  /** That of its transaction. */
  hash: string;
  /** Whether somebody else than the user paid for the transaction. */
  paymasterUsed: boolean;
}

/** Nothing moved, for certain: the payment can be made again. */
export class PaymentFailed extends Error {
  override name = "PaymentFailed";
  /** The EVM client's own words for people, where it has some. */
  readonly shortMessage: string | undefined;
  /** Of a list of payments, those that were made before this one. */
  made: ChainTransferResult[] = [];

  constructor(reason: unknown) {
    super(
      typeof reason === "string" ? reason : errorMessage(reason, "An unexpected error occurred"),
      { cause: reason },
    );
    const { shortMessage } = (reason ?? {}) as { shortMessage?: unknown };
    this.shortMessage = typeof shortMessage === "string" ? shortMessage : undefined;
  }
}

/** The payment has left the device and may still land: it must not be made again. */
export class OutcomeUnknown extends Error {
  override name = "OutcomeUnknown";
  made: ChainTransferResult[] = [];
  /** Whether the chain's side has taken the payment. If not, even that is uncertain. */
  readonly accepted: boolean;
  /** On Base: what the chain can be asked for. Its transaction is known only at the end. */
  readonly operation: Hex | undefined;
  /** On Solana: the transaction's hash, which explorers know too. */
  readonly signature: string | undefined;

  constructor({
    accepted,
    operation,
    signature,
  }: {
    accepted: boolean;
    operation?: Hex | undefined;
    signature?: string | undefined;
  }) {
    super("We're checking this transfer. Please don't send it again.");
    this.accepted = accepted;
    this.operation = operation;
    this.signature = signature;
  }
}

/** Runs what comes before a payment leaves the device: whatever goes wrong there, nothing moved. */
export async function beforeSending<Result>(work: () => Promise<Result>): Promise<Result> {
  try {
    return await work();
  } catch (error) {
    throw error instanceof PaymentFailed ? error : new PaymentFailed(error);
  }
}
