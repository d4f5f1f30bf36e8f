import type { Hex } from "viem";
import type { BundlerClient, UserOperationReceipt } from "viem/account-abstraction";
import { loadEvm } from "../libraries";
import { config } from "../networkConfig";
import type { ChainResult, Trace } from "../payments/outcomes";
import { createAuthenticatedTransport, getProxyPaymasterUrl } from "./proxy";
import { decodeRevertData } from "./revert";

type ReceiptReader = Pick<BundlerClient, "getUserOperationReceipt">;

/** Undefined while the operation has not been included. Rejects when the bundler can't be reached. */
export async function readReceipt(
  client: ReceiptReader,
  hash: Hex,
): Promise<UserOperationReceipt | undefined> {
  try {
    return await client.getUserOperationReceipt({ hash });
  } catch (error) {
    if (error instanceof Error && error.name === "UserOperationReceiptNotFoundError") return;
    throw error;
  }
}

/** The transaction succeeds even when the operation's calls revert, so only `success` counts. */
export const resultOfReceipt = ({
  success,
  reason,
  receipt,
  userOpHash,
}: UserOperationReceipt): ChainResult =>
  success
    ? { hash: receipt.transactionHash, userOpHash }
    : { reason: `execution reverted${reason ? `: ${decodeRevertData(reason)}` : ""}` };

/** The result of operations that share a nonce; at most one of them has a receipt. */
export async function operationEnd(
  { operations, voids }: Pick<Extract<Trace, { nonce: string }>, "operations" | "voids">,
  client?: ReceiptReader,
): Promise<ChainResult | undefined> {
  const reader = client ?? (await createReader());
  const receipts = await Promise.all(operations.map((hash) => readReceipt(reader, hash)));
  const landed = receipts.findIndex((receipt) => receipt !== undefined);
  if (voids?.includes(operations[landed]!)) return { reason: "The payment was voided" };
  return receipts[landed] && resultOfReceipt(receipts[landed]);
}

async function createReader(): Promise<ReceiptReader> {
  const { createBundlerClient } = await loadEvm();
  const transport = await createAuthenticatedTransport(getProxyPaymasterUrl(config.chain.id));
  return createBundlerClient({ chain: config.chain, transport });
}
