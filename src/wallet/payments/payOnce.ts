import { logger } from "@/core/logger";
import { tokenManager } from "@/core/session/tokenManager";
import type { ChainId } from "../chains";
import { operationEnd } from "../evm/operations";
import { loadSolana } from "../libraries";
import { getSolanaConnection } from "../solana/connection";
import { openingEnd, transactionEnd } from "../solana/transactions";
import type { End } from "./delivery";
import {
  forgetPayment,
  recordPayment,
  startedPayments,
  type PaymentId,
  type StartedPayment,
} from "./journal";
import { beforeSending, OutcomeUnknown, PaymentFailed, type Begin, type Trace } from "./outcomes";

/** Asks the chain how a payment ended; undefined while it may still land. Rejects when the chain can't be asked. */
export async function paymentEnd({
  chainId,
  trace,
}: Pick<StartedPayment, "chainId" | "trace">): Promise<End | undefined> {
  if ("operations" in trace) return operationEnd(trace.operations);
  const connection = await getSolanaConnection(chainId);
  if ("signature" in trace) return transactionEnd(connection, trace);
  const { PublicKey } = await loadSolana();
  return openingEnd(connection, { ...trace, account: new PublicKey(trace.account) });
}

/**
 * Makes a payment, and keeps it in the journal while its end is open.
 *
 * One that has an id is made once, however often it is asked for, also when the app was closed in the
 * middle. Its record stays until its flow has told the backend and calls `forgetPayment`.
 */
export async function payOnce(
  id: PaymentId | undefined,
  chainId: ChainId,
  /** Gets the trace of an earlier attempt whose nonce the new one must take over. */
  pay: (begin: Begin, earlier: Trace | undefined) => Promise<string>,
): Promise<string> {
  const userId = tokenManager.getCredentials()?.userId ?? "";
  const key = { ...(id ?? { flow: "transfer", id: newId() }), userId };
  const earlier =
    id &&
    (await beforeSending(() => startedPayments(userId))).find(
      (payment) => payment.flow === id.flow && payment.id === id.id,
    );
  const before = earlier && (await howItEnded(earlier));
  if (before && "hash" in before) return before.hash;
  const open = before ? undefined : earlier;
  if (open && !("operations" in open.trace)) throw stillOpen(open);

  const begin: Begin = (trace) => recordPayment({ ...key, chainId, trace });
  try {
    const hash = await pay(begin, open?.trace);
    if (!id) await forget(key);
    return hash;
  } catch (error) {
    if (!(error instanceof PaymentFailed)) throw error;
    // The attempt before may have landed after all, and be the reason why this one was refused.
    const end = open && (await howItEnded(open));
    if (end && "hash" in end) return end.hash;
    if (open && !end) throw stillOpen(open);
    await forget(key);
    throw error;
  }
}

const newId = () => `${Date.now().toString(36)}-${Math.random().toString(36).slice(2)}`;

const howItEnded = (payment: StartedPayment) => paymentEnd(payment).catch(() => undefined);

const stillOpen = ({ trace }: StartedPayment) =>
  new OutcomeUnknown({
    accepted: false,
    operation: "operations" in trace ? trace.operations.at(-1) : undefined,
    signature: "signature" in trace ? trace.signature : undefined,
  });

/** The payment is over, whatever becomes of its record. */
const forget = (key: PaymentId & { userId: string }) =>
  forgetPayment(key).catch((error: unknown) => logger.error("A payment stays recorded", error));
