import { createQueue } from "@/core/async";
import { logger } from "@/core/logger";
import type { OfframpLink } from "@/shell/links/offrampLink";
import { forgetPayment } from "@/wallet/payments/journal";
import type { PaymentOutcome } from "@/wallet/payments/outcomes";
import type { Pay } from "@/wallet/payments/pay";
import { paymentStatus } from "@/wallet/payments/payOnce";
import type { OfframpDetails, OnramperIntent } from "../intents/model";
import {
  chainOfSale,
  checkLink,
  checkOrder,
  checkTransfer,
  type Funds,
  type Sale,
  type SaleTransfer,
} from "./checks";

const log = logger.child({ module: "offrampPayout" });

const flow = "offramp";

export type UnknownOutcome = Extract<PaymentOutcome, { status: "unknown" }>;

export type PayoutResult =
  | { status: "sent" }
  /** The user left without confirming. */
  | { status: "declined" }
  | { status: "failed"; error: unknown }
  | UnknownOutcome;

export interface PayoutContext {
  /** Undefined when the wallet could not be set up. An earlier payout is still reported then. */
  wallet: (Funds & { pay: Pay }) | undefined;
  /** Must ask the backend, not a cache. */
  readIntent(id: string): Promise<OnramperIntent>;
  patchDetails(id: string, details: Partial<OfframpDetails>): Promise<unknown>;
  /** Shows the transfer, and resolves to true only after the user's tap. */
  review(transfer: SaleTransfer): Promise<boolean>;
  guard(): Promise<boolean>;
  onTransferring(): void;
}

const queues = new Map<string | undefined, ReturnType<typeof createQueue>>();

/**
 * Pays the sale that a link describes, at most once. A second call for the same sale waits for the
 * first and then finds what that has done. Never rejects.
 */
export async function payOut(link: OfframpLink, context: PayoutContext): Promise<PayoutResult> {
  const enqueue = queues.get(link.partnerContext) ?? createQueue();
  queues.set(link.partnerContext, enqueue);
  try {
    return await enqueue(() => run(checkLink(link), context));
  } catch (error) {
    log.error("Offramp failed", { error });
    return { status: "failed", error };
  }
}

async function run(sale: Sale, context: PayoutContext): Promise<PayoutResult> {
  const { partnerContext: id, providerWalletAddress, inAmount, sourceCurrency } = sale;
  const earlier = await checkUnpaid(sale, context);
  if (earlier) return earlier;

  const { wallet } = context;
  if (!wallet) throw new Error(`Chain transfer not ready for ${chainOfSale(sale)}`);
  const transfer = checkTransfer(sale, wallet);
  log.info("Offramp validation passed", {
    partnerContext: id,
    providerWalletAddress,
    inAmount,
    sourceCurrency,
  });

  if (!(await context.review(transfer))) return { status: "declined" };
  // The review may have been open for long enough that the order ended or another phone paid it.
  const meanwhile = await checkUnpaid(sale, context);
  if (meanwhile) return meanwhile;

  await context.patchDetails(id, {
    offramp: "",
    transactionId: "",
    targetCurrency: "",
    paymentMethod: "",
    ...sale,
    paramsChecked: true,
    transactionSent: false,
    paymentCheck: false,
  });
  if (!(await context.guard())) throw new Error("Biometric authentication required");

  context.onTransferring();
  const { toAddress, tokenAddress, amount, formattedAmount, symbol } = transfer;
  log.info("Executing offramp transfer", { to: toAddress, tokenAddress, amount });
  const outcome = await wallet.pay({
    flow,
    id,
    label: `${formattedAmount} ${symbol}`,
    // The provider expects the exact amount, so Solana's costs must not come out of it.
    transfer: { toAddress, tokenAddress, amount, skipFeePayment: true },
  });
  if (outcome.status === "failed") throw outcome.error;
  return outcome.status === "unknown" ? outcome : recordTransfer(id, outcome.hash, context);
}

/**
 * Returns the result of an earlier payout if its money has left or may still leave. Otherwise it
 * throws unless the order can be paid.
 */
async function checkUnpaid(sale: Sale, context: PayoutContext): Promise<PayoutResult | undefined> {
  const { partnerContext } = sale;
  const intent = await context.readIntent(partnerContext).catch((error: unknown) => {
    log.warn("Failed to read the intent", { error, partnerContext });
  });
  const { transactionSent, transactionHash } = intent?.offrampDetails ?? {};
  if (transactionSent && transactionHash) {
    log.info("Transfer already sent, skipping duplicate", { partnerContext, transactionHash });
    await forget(partnerContext);
    return { status: "sent" };
  }

  // The journal comes before any refusal, because "failed" must never be said of money that has left.
  const payment = await paymentStatus({ flow, id: partnerContext });
  if (payment?.status === "confirmed") return recordTransfer(partnerContext, payment.hash, context);
  if (payment?.status === "unknown") return payment;

  if (!intent) throw new Error("Failed to validate transaction");
  checkOrder(sale, intent);
  return undefined;
}

/** Tells the backend of a transfer that has landed. Until it knows, the journal prevents a second one. */
export async function recordTransfer(
  id: string,
  hash: string,
  context: Pick<PayoutContext, "patchDetails">,
): Promise<PayoutResult> {
  log.info("Offramp transfer completed", { hash });
  try {
    const details = { transactionSent: true, transactionHash: hash, paymentCheck: false };
    await context.patchDetails(id, details);
    await forget(id);
  } catch (error) {
    log.error("Failed to record the offramp transfer", { error, partnerContext: id });
  }
  return { status: "sent" };
}

/** An entry that stays behind does no harm. */
const forget = (id: string) =>
  forgetPayment({ flow, id }).catch((error: unknown) =>
    log.warn("Failed to clear the payout from the journal", { error }),
  );
