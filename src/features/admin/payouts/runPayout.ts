import { atom } from "jotai";
import type { Address } from "viem";
import { isRefused } from "@/core/api/errors";
import { logger } from "@/core/logger";
import { store } from "@/core/store";
import { signedInUserId } from "@/core/userStorage";
import { formatCardBalance, lt, minus, sum } from "@/i18n/format";
import { getBackendChainName } from "@/wallet/chains";
import { encodeTransfer } from "@/wallet/evm/calls";
import { forgetPayment } from "@/wallet/payments/journal";
import type { PaymentOutcome } from "@/wallet/payments/outcomes";
import type { Pay, Payment } from "@/wallet/payments/pay";
import type { AmbassadorRewardPayout, PayoutCompletion, PayoutRequest } from "../creators/model";
import { readLedger } from "./ledgers";
import {
  mayBePaid,
  openPayouts,
  PAYOUT_FLOW,
  savePayout,
  type OpenPayout,
  type PayoutLine,
  type PayoutTransfer,
} from "./openPayouts";
import {
  getCreatorWalletAddress,
  getPayoutChainId,
  PAYOUT_MODE,
  transferAmountOf,
  type PayoutMode,
  type PayoutStep,
} from "./rules";

/** True while a run goes on, also after its sheet and its page were closed. */
export const isPayingAtom = atom(false);

interface Token {
  address: string;
  decimals: number;
}

export interface PayoutRun {
  lines: PayoutLine[];
  /** Null until the token registry has loaded. */
  token: Token | null;
  mode?: PayoutMode;
  pay: Pay;
  createPayout: (request: PayoutRequest) => Promise<AmbassadorRewardPayout>;
  confirmPayout: (request: { payoutId: string; payload: PayoutCompletion }) => Promise<unknown>;
  onStep: (step: PayoutStep) => void;
}

/** `remaining` holds the lines that the next run has to finish. */
export type PayoutResult =
  | { status: "done" }
  | { status: "error"; step: PayoutStep; error: unknown; remaining: PayoutLine[] }
  | { status: "unknown"; outcome: PaymentOutcome & { status: "unknown" }; remaining: PayoutLine[] };

/**
 * Makes a record, transfers the money and reports the hash, for every line. It continues whatever
 * an earlier run left open, so it is safe to repeat. Never rejects.
 */
export async function runPayout(run: PayoutRun): Promise<PayoutResult> {
  const { lines, token, mode = PAYOUT_MODE } = run;
  const chainType = getBackendChainName(getPayoutChainId());
  let remaining = lines;
  let step: PayoutStep = "creating";
  const enter = (next: PayoutStep) => run.onStep((step = next));
  const failure = (error: unknown) => ({ status: "error", step, error, remaining }) as const;

  if (!token || !chainType) return failure("USDC token not resolved. Please try again.");
  if (store.get(isPayingAtom)) return failure("Another payout is still running.");
  store.set(isPayingAtom, true);
  try {
    enter("creating");
    const entries: Entry[] = [];
    for (const line of lines) entries.push({ line, payout: await openPayout(line, run) });

    for (const group of mode === "BATCH" ? [entries] : entries.map((entry) => [entry])) {
      enter("transferring");
      await planTransfer(group.filter(({ payout }) => !payout.transfer));
      for (const { line, payout } of group) {
        const outcome = await transferOnce(payout, token, run.pay);
        if (outcome.status === "unknown") return { status: "unknown", outcome, remaining };
        if (outcome.status === "failed") throw outcome.error;

        enter("confirming");
        const payload = { txHash: outcome.hash, chainType, tokenAddress: token.address };
        await complete(payout, payload, run);
        remaining = remaining.filter((other) => other !== line);
      }
    }
    return { status: "done" };
  } catch (error) {
    logger.warn(`Payout failed while ${step}`, error);
    return failure(error);
  } finally {
    store.set(isPayingAtom, false);
  }
}

interface Entry {
  line: PayoutLine;
  payout: OpenPayout;
}

/** The creator's open payout, or else a new record. */
async function openPayout({ ledger, cents }: PayoutLine, { createPayout }: PayoutRun) {
  const creatorId = ledger.ambassadorUserId;
  const open = await openPayouts.read(creatorId);
  if (!open) {
    const record = await createPayout({ ambassadorUserId: creatorId, requestedUsdCents: cents });
    const paidBeforeCents = ledger.totalPaidUsdCents;
    const payout: OpenPayout = { creatorId, payoutId: record.payoutId, cents, paidBeforeCents };
    await savePayout(payout);
    return payout;
  }
  if (await mayBePaid(open)) return open;

  // The backend checked the amount when it made the record. Since then a colleague may have paid.
  if (lt((await readLedger(creatorId)).totalUnpaidUsdCents, open.cents)) {
    await openPayouts.remove(creatorId);
    throw new Error(`Creator ${creatorId} is no longer owed ${formatCardBalance(open.cents)}`);
  }
  return { ...open, transfer: undefined };
}

/** Gives the payouts one transfer, and stores it so that every later attempt sends the same. */
async function planTransfer(entries: Entry[]) {
  const transfer: PayoutTransfer = {
    id: entries.map(({ payout }) => payout.payoutId).join("+"),
    payerId: signedInUserId(),
    payees: entries.map(({ line, payout: { creatorId, cents } }) => ({
      creatorId,
      cents,
      address: getCreatorWalletAddress(line.ledger),
    })),
  };
  for (const { payout } of entries) {
    payout.transfer = transfer;
    await savePayout(payout);
  }
}

async function transferOnce(payout: OpenPayout, token: Token, pay: Pay): Promise<PaymentOutcome> {
  // In a batch, the transfer was made when the first of its payouts had its turn.
  const hash = (await openPayouts.read(payout.creatorId))?.txHash;
  if (hash) return { status: "confirmed", hash };

  const transfer = payout.transfer!;
  if (transfer.payerId !== signedInUserId()) {
    throw new Error("Another administrator started this transfer here and has to finish it.");
  }
  const outcome = await pay(await paymentOf(transfer, token));
  if (outcome.status === "unknown") return outcome;

  const change = outcome.status === "confirmed" ? { txHash: outcome.hash } : undefined;
  // A failed attempt proves nothing about an earlier one whose journal entry could not be read.
  if (!change && (await mayBePaid(payout))) return outcome;
  for (const { creatorId } of transfer.payees) {
    const open = await openPayouts.read(creatorId);
    if (open?.transfer?.id !== transfer.id) continue;
    await savePayout({ ...open, ...(change ?? { transfer: undefined }) });
  }
  return outcome;
}

async function paymentOf({ id, payees }: PayoutTransfer, token: Token): Promise<Payment> {
  const label = formatCardBalance(sum(payees.map(({ cents }) => cents)));
  const payment = { flow: PAYOUT_FLOW, id, label: `${label} USDC` };
  const transfers = payees.map(({ address, cents }) => ({
    toAddress: address,
    tokenAddress: token.address,
    amount: transferAmountOf(cents, token.decimals),
    skipFeePayment: true,
  }));
  if (transfers.length === 1) return { ...payment, transfer: transfers[0]! };

  const calls = [];
  for (const { toAddress, amount } of transfers) {
    const data = await encodeTransfer(toAddress as Address, amount);
    calls.push({ to: token.address as Address, value: 0n, data });
  }
  const amount = transfers.reduce((sum, transfer) => sum + transfer.amount, 0n);
  return { ...payment, calls, summary: { payee: id, token: token.address, amount } };
}

async function complete(payout: OpenPayout, payload: PayoutCompletion, run: PayoutRun) {
  const { creatorId, payoutId, cents, paidBeforeCents, transfer } = payout;
  try {
    await run.confirmPayout({ payoutId, payload });
  } catch (error) {
    // The backend may refuse a completion that landed earlier while its reply was lost.
    const ledger = isRefused(error) && (await readLedger(creatorId).catch(() => undefined));
    if (!ledger || lt(minus(ledger.totalPaidUsdCents, paidBeforeCents), cents)) throw error;
  }
  try {
    await openPayouts.remove(creatorId);
    await forgetPayment({ flow: PAYOUT_FLOW, id: transfer!.id, userId: transfer!.payerId });
  } catch (error) {
    // An entry that stays is only completed once more.
    logger.error("Failed to clear a completed payout", error);
  }
}
