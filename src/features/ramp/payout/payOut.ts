import { logger } from "@/core/logger";
import type { OfframpLink } from "@/shell/links/offrampLink";
import { findPayment } from "@/wallet/payments/journal";
import type { PaymentOutcome } from "@/wallet/payments/outcomes";
import type { Pay } from "@/wallet/payments/pay";
import { paymentStatus } from "@/wallet/payments/payOnce";
import type { OnramperIntent } from "../intents/model";
import {
  chainOfSale,
  checkLink,
  checkOrder,
  checkTransfer,
  type Funds,
  type Sale,
  type SaleTransfer,
} from "./checks";
import { enqueueForSale, flow, forgetPayout, recordTransfer, type PatchDetails } from "./record";

const log = logger.child({ module: "offrampPayout" });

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
  patchDetails: PatchDetails;
  /** Shows the transfer, and resolves to true only after the user's tap. */
  review(transfer: SaleTransfer): Promise<boolean>;
  guard(): Promise<boolean>;
  onTransferring(): void;
}

/**
 * Pays the sale that a link describes, at most once. A second call for the same sale waits for the
 * first and then finds what that has done. Never rejects.
 */
export async function payOut(link: OfframpLink, context: PayoutContext): Promise<PayoutResult> {
  try {
    const sale = checkLink(link);
    return await enqueueForSale(sale.partnerContext, () => run(sale, context));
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
  return outcome.status === "unknown" ? outcome : finish(id, outcome.hash, context);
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
  // The hash alone decides: an earlier attempt's update that arrives late resets `transactionSent`.
  const transactionHash = intent?.offrampDetails?.transactionHash;
  if (transactionHash) {
    log.info("Transfer already sent, skipping duplicate", { partnerContext, transactionHash });
    await forgetPayout(partnerContext);
    return { status: "sent" };
  }

  // The journal comes before any refusal, because "failed" must never be said of money that has left.
  const payment = await paymentStatus({ flow, id: partnerContext });
  if (payment?.status === "confirmed") return finish(partnerContext, payment.hash, context);
  if (payment?.status === "unknown") return payment;

  if (!intent) throw new Error("Failed to validate transaction");
  checkOrder(sale, intent);
  return undefined;
}

async function finish(id: string, hash: string, context: PayoutContext): Promise<PayoutResult> {
  await recordTransfer(id, hash, context.patchDetails);
  return { status: "sent" };
}

/**
 * Sends an open payout on Base again, which would stay open for ever if it never reached the bundler.
 * Both copies share a nonce, so only one can land. The journal tells how it ends; this throws when
 * the order forbids it, which says nothing about the first copy.
 */
export async function resendPayout(
  link: OfframpLink,
  { wallet, readIntent, guard }: Pick<PayoutContext, "wallet" | "readIntent" | "guard">,
): Promise<void> {
  const sale = checkLink(link);
  const { partnerContext: id } = sale;
  const chainId = chainOfSale(sale);
  if (!wallet) throw new Error(`Chain transfer not ready for ${chainId}`);

  await enqueueForSale(id, async () => {
    const open = await findPayment({ flow, id });
    if (!open?.summary || open.result || !("operations" in open.trace)) return;
    if (open.chainId !== chainId) throw new Error("Network does not match the order");
    const intent = await readIntent(id);
    if (intent.offrampDetails?.transactionHash) throw new Error("This order has already been paid");
    checkOrder(sale, intent);
    if (!(await guard())) return;

    // The journal holds what the user reviewed. This link may be another one.
    const { payee: toAddress, token: tokenAddress, amount } = open.summary;
    const transfer = { toAddress, tokenAddress, amount: BigInt(amount) };
    await wallet.pay({ flow, id, label: open.label, transfer });
  });
}
