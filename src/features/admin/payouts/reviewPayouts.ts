import { isPositive } from "@/i18n/format";
import type { AmbassadorRewardLedger } from "../creators/model";
import { readLedger } from "./ledgers";
import { findOpenPayout, inTurn, removePayout, transferOutcome } from "./openPayouts";
import { reportPayout, type ConfirmPayout } from "./reportPayouts";

/** What the confirmation shows for one creator, and what is then paid. */
export interface PayoutLine {
  ledger: AmbassadorRewardLedger;
  cents: string;
  /** The payout that is finished, if it was started earlier. */
  payoutId?: string | undefined;
  /** False when the money may have left the wallet already. */
  needsFunds: boolean;
}

/**
 * What is left to pay. Payouts that have landed are reported first, because until then the ledgers still owe
 * their amounts. Creators who are owed nothing are left out.
 */
export async function reviewPayouts(ledgers: AmbassadorRewardLedger[], confirm: ConfirmPayout) {
  const lines = await inTurn(() => Promise.all(ledgers.map((ledger) => review(ledger, confirm))));
  return lines.filter(({ cents }) => isPositive(cents));
}

async function review(ledger: AmbassadorRewardLedger, confirm: ConfirmPayout): Promise<PayoutLine> {
  const creatorId = ledger.ambassadorUserId;
  const open = await findOpenPayout(creatorId);
  if (!open) return { ledger, cents: ledger.totalUnpaidUsdCents, needsFunds: true };

  const isReported = await reportPayout(open, confirm);
  const current = await readLedger(creatorId);
  const cents = current.totalUnpaidUsdCents;
  if (!isReported) {
    const { payoutId } = open;
    const hasLeft = (await transferOutcome(open)) !== undefined;
    if (hasLeft || cents === open.cents) {
      return { ledger: current, cents: open.cents, payoutId, needsFunds: !hasLeft };
    }
    // Nothing was sent for this record, and it is for another amount than is owed by now.
    await removePayout(open);
  }
  return { ledger: current, cents, needsFunds: true };
}
