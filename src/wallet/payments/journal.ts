import { createQueue } from "@/core/async";
import { logger } from "@/core/logger";
import { tokenManager } from "@/core/session/tokenManager";
import { AsyncStorageKey } from "@/core/storageKeys";
import { getItem, setItem } from "@/device/keyValueStore";
import type { ChainId } from "../chains";
import type { Trace } from "./outcomes";

/** Names a payment within the flow that makes it: the id of a plan's step, of a sale, of a draw. */
export interface PaymentId {
  flow: string;
  id: string;
}

/** A payment that has been handed to a chain and is not settled. */
export interface StartedPayment extends PaymentId {
  /** It stays on the device when its user signs out, and nobody else's flows see it. */
  userId: string;
  chainId: ChainId;
  trace: Trace;
}

/** Without a user it is the signed-in one's. */
type Key = PaymentId & { userId?: string | undefined };

export const signedInUser = () => tokenManager.getCredentials()?.userId ?? "";

/**
 * Names one of several payments that are made under one id. The name says what is paid: by its place in the
 * list, a payment would be taken for another one that stood there before the list was changed.
 */
export const paymentInList = ({ flow, id }: PaymentId, name: string): PaymentId => ({
  flow,
  id: `${id} ${name}`,
});

const isSame = (a: Key, b: Key) => a.userId === b.userId && a.flow === b.flow && a.id === b.id;

/** Two payments that start at once would each write a list without the other. */
const inTurn = createQueue();

/** Rejects when the device can't be asked: that must not look like a journal without entries. */
async function read(): Promise<StartedPayment[]> {
  const text = await getItem(AsyncStorageKey.StartedPayments);
  try {
    return JSON.parse(text ?? "[]") as StartedPayment[];
  } catch (error) {
    // Keeping it would stop every payment from this device for good.
    logger.error("The journal of started payments is damaged and begins anew", error);
    return [];
  }
}

const change = (edit: (payments: StartedPayment[]) => StartedPayment[]): Promise<void> =>
  inTurn(async () => setItem(AsyncStorageKey.StartedPayments, JSON.stringify(edit(await read()))));

export const startedPayments = async (userId = signedInUser()): Promise<StartedPayment[]> =>
  (await inTurn(read)).filter((payment) => payment.userId === userId);

/** Written before the payment leaves the device; takes the place of an older record of it. */
export const recordPayment = (payment: StartedPayment) =>
  change((payments) => [...payments.filter((other) => !isSame(other, payment)), payment]);

/** Forgets a payment, or all payments of a list that was made under one id. */
export function forgetPayment({ userId = signedInUser(), flow, id }: Key): Promise<void> {
  const isMeant = (other: StartedPayment) =>
    other.userId === userId &&
    other.flow === flow &&
    (other.id === id || other.id.startsWith(paymentInList({ flow, id }, "").id));
  return change((payments) => payments.filter((other) => !isMeant(other)));
}
