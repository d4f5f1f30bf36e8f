import type { Connection, PublicKey } from "@solana/web3.js";
import { follow } from "@/wallet/payments/delivery";
import { OutcomeUnknown, PaymentFailed } from "@/wallet/payments/outcomes";
import {
  chainIdToSolanaChainType,
  requestSolanaFeePayerSignature,
  type FeePayerSignRequest,
} from "@/wallet/solana/feePayer";
import { openingEnd, transactionEnd } from "@/wallet/solana/transactions";
import type { StepRunContext } from "./context";

/** After 150 blocks a transaction can't land any more, which is known for certain somewhat later. */
const untilEnded = 120_000;

/**
 * The chain's check has refused the transaction, so it was never sent. One that is known already has landed:
 * browsers and phones send a request again by themselves when its connection broke.
 */
const isRefusal = (error: string) =>
  /simulation failed|verification failure/i.test(error) && !/already been processed/i.test(error);

/**
 * Has the backend sign last and send. Gives the transaction's hash once it has landed. A reply may get lost
 * when the transaction has been sent: then the account that it opens tells.
 */
export async function sendThroughFeePayer(
  request: Omit<FeePayerSignRequest, "chain" | "sendDirectly">,
  {
    connection,
    solanaNetwork,
    account,
    lastValidBlockHeight,
    missing,
  }: {
    connection: Connection;
    solanaNetwork: StepRunContext["solanaNetwork"];
    account: PublicKey;
    lastValidBlockHeight: number;
    /** What is said when the backend names no transaction, and none has landed. */
    missing: string;
  },
): Promise<string> {
  const reply = await requestSolanaFeePayerSignature({
    ...request,
    chain: chainIdToSolanaChainType(solanaNetwork),
    sendDirectly: true,
  }).catch((error: unknown) => {
    if (error instanceof OutcomeUnknown) return undefined;
    throw new PaymentFailed(error);
  });
  const signature = reply?.txSignature;
  const error = reply?.broadcastError;
  if (error && isRefusal(error)) throw new PaymentFailed(error);

  const end = await follow(
    () =>
      signature
        ? transactionEnd(connection, { signature, lastValidBlockHeight })
        : openingEnd(connection, { account, lastValidBlockHeight }),
    untilEnded,
  );
  if (!end) throw new OutcomeUnknown({ accepted: Boolean(signature), signature });
  if ("reason" in end) throw new PaymentFailed(signature ? end.reason : (error ?? missing));
  return end.hash;
}
