import { keyService } from "@/core/keys/keyService";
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
  signedInUser,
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

/** Gets the trace of an earlier attempt, whose nonce the new one must take over. */
type Pay = (begin: Begin, earlier: Trace | undefined) => Promise<string>;
type Key = PaymentId & { userId: string };

/** That of payments without an id; no feature can have it. */
const passingFlow = "";
const underWay = new Map<string, Promise<string>>();

/**
 * Makes a payment, and keeps it in the journal while its end is open.
 *
 * One that has an id is made once, however often it is asked for, also when the app was closed in the
 * middle. Its record stays until its flow has told the backend and calls `forgetPayment`.
 */
export function payOnce(id: PaymentId | undefined, chainId: ChainId, pay: Pay): Promise<string> {
  const userId = signedInUser();
  if (!id) {
    void forgetEnded(userId);
    const passing = `${Date.now().toString(36)}-${Math.random().toString(36).slice(2)}`;
    return attempt({ userId, flow: passingFlow, id: passing }, chainId, pay);
  }
  const key = { userId, ...id };
  const name = JSON.stringify([userId, id.flow, id.id]);
  const running = underWay.get(name);
  if (running) return running;
  const payment = payUnlessPaid(key, chainId, pay).finally(() => underWay.delete(name));
  underWay.set(name, payment);
  return payment;
}

async function payUnlessPaid(key: Key, chainId: ChainId, pay: Pay): Promise<string> {
  const earlier = await beforeSending(() => find(key));
  const end = earlier && (await howItEnded(earlier));
  if (end && "hash" in end) return end.hash;
  if (!earlier || end) return attempt(key, chainId, pay);
  if (!("operations" in earlier.trace)) throw stillOpen(earlier);
  try {
    return await attempt(key, chainId, pay, earlier);
  } catch (error) {
    if (!(error instanceof PaymentFailed)) throw error;
    // The attempt before may have landed after all, and be the reason why this one was refused.
    const late = await howItEnded((await find(key)) ?? earlier);
    if (!late) throw stillOpen(earlier);
    if ("hash" in late) return late.hash;
    throw error;
  }
}

async function attempt(key: Key, chainId: ChainId, pay: Pay, earlier?: StartedPayment) {
  try {
    const hash = await pay(async (trace) => {
      checkPayer(key.userId);
      await recordPayment({ ...key, chainId, trace });
    }, earlier?.trace);
    if (key.flow === passingFlow) await forget(key);
    return hash;
  } catch (error) {
    if (error instanceof PaymentFailed && !earlier) await forget(key);
    throw error;
  }
}

/**
 * Lets a payment leave only for the user who asked for it. Another one may have signed in while it was
 * prepared; and an app that was closed in the middle of a sign-in may hold the keys of one user and the
 * credentials of another.
 */
function checkPayer(userId: string) {
  const { userId: current, organizationId } = tokenManager.getCredentials() ?? {};
  const keys = keyService.getState().session;
  const areKeysTheirs = !organizationId || !keys || keys.organizationId === organizationId;
  if (!userId || userId !== current || !areKeysTheirs) {
    throw new PaymentFailed("Please sign in again to make this payment");
  }
}

const find = async ({ userId, flow, id }: Key) =>
  (await startedPayments(userId)).find((other) => other.flow === flow && other.id === id);

const howItEnded = (payment: StartedPayment) => paymentEnd(payment).catch(() => undefined);

const stillOpen = ({ trace }: StartedPayment) =>
  new OutcomeUnknown({
    accepted: false,
    operation: "operations" in trace ? trace.operations.at(-1) : undefined,
    signature: "signature" in trace ? trace.signature : undefined,
  });

/** The payment is over, whatever becomes of its record. */
const forget = (key: Key) =>
  forgetPayment(key).catch((error: unknown) => logger.error("A payment stays recorded", error));

/** Nobody asks again for a transfer without an id of its own, in whose middle the app was closed. */
async function forgetEnded(userId: string) {
  const started = await startedPayments(userId).catch(() => []);
  for (const payment of started.filter(({ flow }) => flow === passingFlow)) {
    if (await howItEnded(payment)) await forget(payment);
  }
}
