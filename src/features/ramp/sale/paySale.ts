import { isAnswer } from "@/core/api/errors";
import { logger } from "@/core/logger";
import { i18n } from "@/i18n/i18n";
import type { OfframpLink } from "@/shell/links/offrampLink";
import { revertReasonOf } from "@/wallet/evm/revert";
import { findPayment } from "@/wallet/payments/journal";
import { PaymentFailed, type PaymentOutcome } from "@/wallet/payments/outcomes";
import type { Pay } from "@/wallet/payments/pay";
import { paymentStatus } from "@/wallet/payments/payOnce";
import type { OfframpDetails, OnramperIntent } from "../intents/model";
import {
  chainOfSale,
  checkLink,
  checkOrder,
  checkTransfer,
  isPaidSale,
  type Funds,
  type Sale,
  type SaleTransfer,
} from "./checks";
import { enqueueForSale, flow } from "./reportSales";

const log = logger.child({ module: "offrampSale" });

export type UnknownOutcome = Extract<PaymentOutcome, { status: "unknown" }>;

export type SaleResult =
  | { status: "sent" }
  /** The user left without confirming. */
  | { status: "declined" }
  /** Nothing has been sent, because the order or the wallet couldn't be read. Another try may succeed. */
  | { status: "unverified" }
  | { status: "failed"; error: unknown }
  | UnknownOutcome;

export interface SaleContext {
  /** Undefined when the wallet could not be set up. An earlier payment is still reported then. */
  wallet: (Funds & { pay: Pay }) | undefined;
  /** Must ask the backend, not a cache. */
  readIntent(id: string): Promise<OnramperIntent>;
  patchDetails(id: string, details: Partial<OfframpDetails>): Promise<unknown>;
  /** Shows the transfer, and resolves to true only after the user's tap and biometric check. */
  review(transfer: SaleTransfer): Promise<boolean>;
  onTransferring(): void;
}

/** Something couldn't be read or written before the payment, which says nothing about the sale. */
class Unverified extends PaymentFailed {}

/**
 * Pays the sale that a link describes, at most once. A second call for the same sale waits for the
 * first and then finds what that has done. Never rejects.
 */
export async function paySale(link: OfframpLink, context: SaleContext): Promise<SaleResult> {
  try {
    const sale = checkLink(link);
    return await enqueueForSale(sale.partnerContext, () => run(sale, context));
  } catch (error) {
    log.error("Offramp failed", { error });
    return error instanceof Unverified ? { status: "unverified" } : { status: "failed", error };
  }
}

async function run(sale: Sale, context: SaleContext): Promise<SaleResult> {
  const { partnerContext: id, providerWalletAddress, inAmount, sourceCurrency } = sale;
  const earlier = await checkUnpaid(sale, context);
  if (earlier) return earlier;

  const { wallet } = context;
  if (!wallet) throw new Unverified(`Chain transfer not ready for ${chainOfSale(sale)}`);
  const transfer = checkTransfer(sale, wallet);
  log.info("Offramp validation passed", {
    partnerContext: id,
    providerWalletAddress,
    inAmount,
    sourceCurrency,
  });

  if (!(await context.review(transfer))) return { status: "declined" };
  const confirmedAt = Date.now();
  // The review may have been open for long enough that the order ended or another phone paid it.
  const meanwhile = await checkUnpaid(sale, context);
  if (meanwhile) return meanwhile;

  const order = {
    offramp: "",
    transactionId: "",
    targetCurrency: "",
    paymentMethod: "",
    ...sale,
    paramsChecked: true,
    transactionSent: false,
    paymentCheck: false,
  };
  await context.patchDetails(id, order).catch((error: unknown) => {
    throw isAnswer(error) ? error : new Unverified("Failed to record the order");
  });

  context.onTransferring();
  const { toAddress, tokenAddress, amount, formattedAmount, symbol } = transfer;
  log.info("Executing offramp transfer", { to: toAddress, tokenAddress, amount });
  let isPaid = false;
  const outcome = await wallet.pay({
    flow,
    id,
    label: `${formattedAmount} ${symbol}`,
    // Hours later the provider may have ended the order, and the user may have sold in another way.
    confirmedAt,
    // The user's other phone may have paid while this one prepared the payment, or slept.
    async beforeLeaving() {
      isPaid = await isPaidElsewhere(sale, context);
      if (isPaid) throw new Error("Another phone has paid this sale");
    },
    // The provider expects the exact amount, so Solana's costs must not come out of it.
    transfer: { toAddress, tokenAddress, amount, skipFeePayment: true },
  });
  if (isPaid) return { status: "sent" };
  if (outcome.status === "failed") throw outcome.error;
  // `SaleReporter` tells the backend, which may take a minute to answer.
  return outcome.status === "unknown" ? outcome : { status: "sent" };
}

/**
 * Returns the result of an earlier payment if its money has left or may still leave. Otherwise it
 * throws unless the order can be paid.
 */
async function checkUnpaid(sale: Sale, context: SaleContext): Promise<SaleResult | undefined> {
  const { partnerContext: id } = sale;
  // The journal comes before any refusal, because "failed" must never be said of money that has left.
  const payment = await paymentStatus({ flow, id });
  if (payment?.status === "confirmed") return { status: "sent" };
  if (payment?.status === "unknown") return payment;
  return (await isPaidElsewhere(sale, context)) ? { status: "sent" } : undefined;
}

/** Asks the backend whether the sale's money has left. Throws if it hasn't and the order can't be paid. */
async function isPaidElsewhere(sale: Sale, context: SaleContext): Promise<boolean> {
  const { partnerContext: id } = sale;
  const intent = await context.readIntent(id).catch((error: unknown) => {
    log.warn("Failed to read the intent", { error, partnerContext: id });
    const message = "Failed to validate transaction";
    throw isAnswer(error) ? new Error(message) : new Unverified(message);
  });
  if (isPaidSale(intent)) {
    const transactionHash = intent.offrampDetails?.transactionHash;
    log.info("Transfer already sent, skipping duplicate", { partnerContext: id, transactionHash });
    return true;
  }
  await checkOrder(sale, intent);
  return false;
}

interface ResendContext extends Pick<SaleContext, "wallet" | "readIntent"> {
  guard: () => Promise<boolean>;
}

/**
 * Sends a sale's open payment on Base again, which would stay open for ever if it never reached the bundler.
 * Both copies share a nonce, so only one can land. The journal tells how it ends; this throws when
 * the order forbids it or the money is no longer there, which says nothing about the first copy.
 */
export async function resendSale(link: OfframpLink, context: ResendContext): Promise<void> {
  // The phone may fall asleep during the reads that follow.
  const confirmedAt = Date.now();
  const sale = checkLink(link);
  const { partnerContext: id } = sale;
  const chainId = chainOfSale(sale);
  const { wallet } = context;
  if (!wallet) throw new Error(`Chain transfer not ready for ${chainId}`);

  await enqueueForSale(id, async () => {
    const open = await findPayment({ flow, id });
    if (!open?.summary || open.result || !("operations" in open.trace)) return;
    if (open.chainId !== chainId) throw new Error("Network does not match the order");
    const checkPayable = async () => {
      const intent = await context.readIntent(id);
      if (isPaidSale(intent)) throw new Error(i18n.t("addMoney.offramp.refused.paid"));
      await checkOrder(sale, intent);
    };
    await checkPayable();
    if (!(await context.guard())) return;

    // The journal holds what the user reviewed. This link may be another one.
    const { payee: toAddress, token: tokenAddress, amount } = open.summary;
    const transfer = { toAddress, tokenAddress, amount: BigInt(amount) };
    const outcome = await wallet.pay({
      flow,
      id,
      label: open.label,
      transfer,
      confirmedAt,
      beforeLeaving: checkPayable,
    });
    // Other refusals may only mean that the bundler still has the first copy.
    const cause = outcome.status === "unknown" ? outcome.error.cause : undefined;
    if (revertReasonOf(cause)) throw cause;
  });
}
