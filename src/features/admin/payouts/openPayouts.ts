import { atom } from "jotai";
import { createQueue } from "@/core/async";
import { AsyncStorageKey } from "@/core/storageKeys";
import { store } from "@/core/store";
import { withRetry } from "@/core/textStore";
import * as keyValueStore from "@/device/keyValueStore";
import type { PaymentOutcome } from "@/wallet/payments/outcomes";
import { paymentStatus } from "@/wallet/payments/payOnce";

export const PAYOUT_FLOW = "creator-payout";

export interface Payee {
  creatorId: string;
  address: string;
  cents: string;
  /** What the creator had been paid in all before, in cents. */
  paidBefore?: string | undefined;
}

export interface PayoutTransfer {
  /** The payment's id: the `payoutId`, or all of them in a batch. */
  id: string;
  /** The administrator whose wallet pays, and whose payment journal knows the outcome. */
  payerId: string;
  payees: Payee[];
  token: { address: string; decimals: number };
}

/** A payout between its record and its completion. */
export interface OpenPayout {
  creatorId: string;
  payoutId: string;
  cents: string;
  /** As in `Payee`. Read just before, because the list on the screen may be older. */
  paidBefore?: string | undefined;
  /** Written before the transfer leaves, and removed only on proof that nothing moved. */
  transfer?: PayoutTransfer | undefined;
}

/** Runs, reviews and reports take turns, so that none goes on with a payout that another has just removed. */
export const inTurn = createQueue();

const storage = withRetry(keyValueStore);
const enqueue = createQueue();

/**
 * The payouts that are open on this device, for screens. The list is not filed under the
 * administrator, so that a colleague who signs in here can't pay the same creator again.
 */
export const openPayoutsAtom = atom<OpenPayout[]>([]);
openPayoutsAtom.onMount = () => void readOpenPayouts().catch(() => {});

async function read() {
  const text = await storage.getItem(AsyncStorageKey.OpenPayouts);
  const payouts = text ? (JSON.parse(text) as OpenPayout[]) : [];
  store.set(openPayoutsAtom, payouts);
  return payouts;
}

/** Rejects when storage fails: that must not look like a creator without an open payout. */
export const readOpenPayouts = () => enqueue(read);

export const findOpenPayout = async (creatorId: string) =>
  (await readOpenPayouts()).find((payout) => payout.creatorId === creatorId);

const update = (edit: (payouts: OpenPayout[]) => OpenPayout[]) =>
  enqueue(async () => {
    const payouts = edit(await read());
    await storage.setItem(AsyncStorageKey.OpenPayouts, JSON.stringify(payouts));
    store.set(openPayoutsAtom, payouts);
  });

const others = (payouts: OpenPayout[], { payoutId }: OpenPayout) =>
  payouts.filter((other) => other.payoutId !== payoutId);

export const savePayout = (payout: OpenPayout) =>
  update((payouts) => [...others(payouts, payout), payout]);

export const removePayout = (payout: OpenPayout) => update((payouts) => others(payouts, payout));

/** Where the transfer stands. Undefined only when it is certain that no money has moved or can still move. */
export async function transferOutcome({
  transfer,
}: OpenPayout): Promise<PaymentOutcome | undefined> {
  if (!transfer) return undefined;
  const { id, payerId: userId } = transfer;
  const outcome = await paymentStatus({ flow: PAYOUT_FLOW, id, userId });
  return outcome?.status === "failed" ? undefined : outcome;
}
