import type { Connection, PublicKey, Transaction } from "@solana/web3.js";
import { loadSolana } from "../libraries";
import { deliver, follow, type End } from "../payments/delivery";
import { beforeSending, OutcomeUnknown, PaymentFailed, type Begin } from "../payments/outcomes";
import { toBase58 } from "./base58";

interface Status {
  err: unknown;
  confirmationStatus?: string | undefined;
}

const expired = "Transaction timeout: it expired before it landed";
/** In blocks, about a day: what landed long ago is unknown to a node that has cleared its store since. */
const remembered = 200_000;

/** How a transaction ended; undefined while it may still land. */
export const transactionEnd = (
  connection: Connection,
  { signature, lastValidBlockHeight }: { signature: string; lastValidBlockHeight: number },
): Promise<End | undefined> =>
  endBefore(connection, lastValidBlockHeight, async () => {
    const options = { searchTransactionHistory: true };
    const { value } = await connection.getSignatureStatuses([signature], options);
    return value[0] && { ...value[0], signature };
  });

/** The same for a transaction that is known only by an account that it opens. */
export const openingEnd = (
  connection: Connection,
  { account, lastValidBlockHeight }: { account: PublicKey; lastValidBlockHeight: number },
): Promise<End | undefined> =>
  endBefore(
    connection,
    lastValidBlockHeight,
    // The newest comes first, and may be the one that closed the account again.
    async () => (await connection.getSignaturesForAddress(account)).at(-1),
  );

async function endBefore(
  connection: Connection,
  lastValidBlockHeight: number,
  ask: () => Promise<(Status & { signature: string }) | null | undefined>,
): Promise<End | undefined> {
  let found = await ask();
  if (!found) {
    // The height at which blocks are final is behind by some seconds, and so are slow nodes.
    const age = (await connection.getBlockHeight("finalized")) - lastValidBlockHeight;
    if (age <= 0 || age > remembered) return undefined;
    // It may have landed between the two answers.
    found = await ask();
    if (!found) return { reason: expired };
  }
  if (!["confirmed", "finalized"].includes(found.confirmationStatus ?? "")) return undefined;
  if (found.err) return { reason: `execution reverted: ${JSON.stringify(found.err)}` };
  return { hash: found.signature };
}

/** What this device has sent since the app started. */
const sent = new Set<string>();

const untilTaken = 30_000;
/** After 150 blocks a transaction can't land any more, which is known for certain somewhat later. */
const untilEnded = 120_000;

/** Sends a transaction that bears all signatures, and gives its hash once it is confirmed. */
export async function broadcast(
  connection: Connection,
  transaction: Transaction,
  lastValidBlockHeight: number,
  begin: Begin,
): Promise<string> {
  const { SendTransactionError } = await loadSolana();
  const { bytes, signature } = await beforeSending(async () => {
    const bytes = transaction.serialize();
    const signature = toBase58(transaction.signature!);
    // A node that is behind gives the same blockhash again. An equal payment would then be the very same
    // transaction, and look as if it had been made when only the one before it was.
    if (sent.has(signature)) throw new Error("The same transfer was just sent. Please try again");
    await begin({ signature, lastValidBlockHeight });
    sent.add(signature);
    return { bytes, signature };
  });

  const look = () => transactionEnd(connection, { signature, lastValidBlockHeight });
  const accepted = await deliver(
    {
      send: () => connection.sendRawTransaction(bytes, { preflightCommitment: "confirmed" }),
      look,
      // Whatever else a node complains of, such as being behind, leaves open whether it has passed it on.
      // One that knows the transaction has got it from a request that was sent again by itself.
      isRefusal: (error) =>
        error instanceof SendTransactionError &&
        /simulation failed|verification|deserialize|invalid/i.test(
          error.transactionError.message,
        ) &&
        !/already been processed/i.test(error.transactionError.message),
    },
    untilTaken,
  );
  const end = await follow(look, untilEnded);
  if (!end) throw new OutcomeUnknown({ accepted, signature });
  if ("reason" in end) throw new PaymentFailed(end.reason);
  return end.hash;
}
