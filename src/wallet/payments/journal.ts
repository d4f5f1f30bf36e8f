import { createQueue } from "@/core/async";
import { logger } from "@/core/logger";
import { tokenManager } from "@/core/session/tokenManager";
import { AsyncStorageKey } from "@/core/storageKeys";
import { getItem, setItem } from "@/device/keyValueStore";
import type { ChainId } from "../chains";
import type { ChainResult, Trace } from "./outcomes";

/** Names a payment within its flow, e.g. by the id of a plan step, a sale or a draw. */
export interface PaymentId {
  flow: string;
  id: string;
}

/** Two payments on one chain with equal summaries count as the same payment. */
export interface PaymentSummary {
  payee: string;
  token: string;
  /** In base units, as text because JSON has no big integers. */
  amount: string;
}

export interface PaymentDetails extends PaymentId {
  /** Entries stay on the device after a sign-out, and other users never see them. */
  userId: string;
  chainId: ChainId;
  summary?: PaymentSummary | undefined;
  /** The second line of the toast that reports a late result; already translated. */
  label?: string | undefined;
  /** The flow gave no id and will never ask again, so the entry is removed once it has ended. */
  isUnnamed?: boolean | undefined;
  /** The flow reports a late result itself, so there is no toast. */
  isSilent?: boolean | undefined;
}

/** A payment that was about to leave the device when it was written down. */
export interface StartedPayment extends PaymentDetails {
  trace: Trace;
  /** Unix time in milliseconds. */
  startedAt: number;
  /** Absent while the payment is open. */
  result?: ChainResult | undefined;
}

/** `userId` defaults to the signed-in user. */
export type Key = PaymentId & { userId?: string | undefined };

export const signedInUser = () => tokenManager.getCredentials()?.userId ?? "";

export const paymentKey = ({ userId = signedInUser(), flow, id }: Key) =>
  JSON.stringify([userId, flow, id]);

/**
 * The id of one transfer in a batch. `name` describes the transfer, because an index would point
 * at a different transfer when the batch is retried with a changed list.
 */
export const paymentInList = ({ flow, id }: PaymentId, name: string): PaymentId => ({
  flow,
  id: `${id} ${name}`,
});

/** Reads and writes are serialised, or two payments at once would overwrite each other's entry. */
const enqueue = createQueue();
const listeners = new Set<() => void>();

/** Rejects when storage fails: that must not look like an empty journal. */
async function read(): Promise<StartedPayment[]> {
  const text = await getItem(AsyncStorageKey.StartedPayments);
  try {
    return JSON.parse(text ?? "[]") as StartedPayment[];
  } catch (error) {
    // Keeping a corrupt journal would block every payment from this device for good.
    logger.error("The payment journal is corrupt and was reset", error);
    return [];
  }
}

async function update(edit: (payments: StartedPayment[]) => StartedPayment[]): Promise<void> {
  await enqueue(async () =>
    setItem(AsyncStorageKey.StartedPayments, JSON.stringify(edit(await read()))),
  );
  for (const listener of listeners) listener();
}

/** Returns a function that unsubscribes. */
export function onJournalChange(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

export const startedPayments = async (userId = signedInUser()): Promise<StartedPayment[]> =>
  (await enqueue(read)).filter((payment) => payment.userId === userId);

export const findPayment = async ({ userId, flow, id }: Key) =>
  (await startedPayments(userId)).find((payment) => payment.flow === flow && payment.id === id);

/** Replaces an older entry with the same id. */
export const recordPayment = (payment: StartedPayment) =>
  update((payments) => [
    ...payments.filter((other) => paymentKey(other) !== paymentKey(payment)),
    payment,
  ]);

/** Does nothing when the entry has been forgotten in the meantime. */
export const recordResult = (key: Key, result: ChainResult) =>
  update((payments) =>
    payments.map((other) => (paymentKey(other) === paymentKey(key) ? { ...other, result } : other)),
  );

/** Removes a payment, or all transfers of a batch that was made under this id. */
export function forgetPayment({ userId = signedInUser(), flow, id }: Key): Promise<void> {
  const matches = (other: StartedPayment) =>
    other.userId === userId &&
    other.flow === flow &&
    (other.id === id || other.id.startsWith(paymentInList({ flow, id }, "").id));
  return update((payments) => payments.filter((other) => !matches(other)));
}
