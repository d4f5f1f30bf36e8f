import { AsyncStorageKey } from "@/core/storageKeys";
import { signedInUserId, userRecord } from "@/core/userStorage";
import { paymentStatus } from "@/wallet/payments/payOnce";
import type { AmbassadorRewardLedger } from "../creators/model";

export const PAYOUT_FLOW = "creator-payout";

export interface Payee {
  creatorId: string;
  address: string;
  cents: string;
}

export interface PayoutTransfer {
  /** The payment's id: the `payoutId`, or all of them in a batch. */
  id: string;
  /** The administrator whose wallet pays, and whose payment journal knows the outcome. */
  payerId: string | undefined;
  payees: Payee[];
}

/** A payout between its record and its completion. */
export interface OpenPayout {
  creatorId: string;
  payoutId: string;
  cents: string;
  /** The ledger's paid total when the record was made. */
  paidBeforeCents: string;
  /** Written before the transfer leaves, and removed only on proof that nothing moved. */
  transfer?: PayoutTransfer | undefined;
  txHash?: string;
}

/**
 * Filed under the creator's id, not the administrator's, so that a colleague who signs in on this
 * device can't pay the same creator again.
 */
export const openPayouts = userRecord<OpenPayout>(AsyncStorageKey.OpenPayout);

export const savePayout = (payout: OpenPayout) => openPayouts.write(payout.creatorId, payout);

/** False only when it is certain that no money has moved or can still move. */
export async function mayBePaid({ transfer, txHash }: OpenPayout): Promise<boolean> {
  if (txHash) return true;
  if (!transfer) return false;
  if (transfer.payerId !== signedInUserId()) return true;
  const outcome = await paymentStatus({ flow: PAYOUT_FLOW, id: transfer.id });
  return outcome !== undefined && outcome.status !== "failed";
}

/** What the confirmation shows for one creator, and what is then paid. */
export interface PayoutLine {
  ledger: AmbassadorRewardLedger;
  cents: string;
  /** It finishes a payout that was started earlier. */
  isOpen: boolean;
  /** False when the money has left the wallet already. */
  needsFunds: boolean;
}

export const reviewPayouts = (ledgers: AmbassadorRewardLedger[]): Promise<PayoutLine[]> =>
  Promise.all(
    ledgers.map(async (ledger) => {
      const open = await openPayouts.read(ledger.ambassadorUserId);
      if (!open) {
        return { ledger, cents: ledger.totalUnpaidUsdCents, isOpen: false, needsFunds: true };
      }
      const hasLeft = await mayBePaid(open);
      return { ledger, cents: open.cents, isOpen: true, needsFunds: !hasLeft };
    }),
  );
