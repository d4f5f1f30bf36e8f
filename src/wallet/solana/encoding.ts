import type { Transaction, VersionedTransaction } from "@solana/web3.js";
import { fromBase64, toBase64 } from "@/device/bytes";
import { loadSolana } from "../libraries";

/** An instruction that the backend should find in the transaction before it signs. */
export interface ExpectedInstruction {
  programId: string;
  dataBase64: string;
}

/** The fee payer's signature may still be missing. */
export const serializeForPaymaster = (transaction: Transaction) =>
  toBase64(transaction.serialize({ requireAllSignatures: false, verifySignatures: false }));

export const serializeVersionedForPaymaster = (transaction: VersionedTransaction) =>
  toBase64(transaction.serialize());

export async function deserializeFromPaymaster(text: string): Promise<Transaction> {
  const { Transaction } = await loadSolana();
  return Transaction.from(fromBase64(text));
}

export type TransactionInput =
  string | Uint8Array | Transaction | VersionedTransaction | { serialize(): Uint8Array };

/** A string is assumed to be base64 already. */
export function toTransactionBase64(input: TransactionInput): string {
  if (typeof input === "string") return input;
  if (input instanceof Uint8Array) return toBase64(input);
  if ("serializeMessage" in input) return serializeForPaymaster(input);
  if (typeof input?.serialize === "function") return toBase64(input.serialize());
  throw new Error("Unsupported Solana transaction input");
}

export const expectedInstructionsOf = ({
  instructions,
}: Pick<Transaction, "instructions">): ExpectedInstruction[] =>
  instructions.map(({ programId, data }) => ({
    programId: programId.toBase58(),
    dataBase64: toBase64(data),
  }));
