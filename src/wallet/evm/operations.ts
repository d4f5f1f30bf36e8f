import type { Hex } from "viem";
import type { BundlerClient, UserOperationReceipt } from "viem/account-abstraction";
import { loadEvm } from "../libraries";
import { config } from "../networkConfig";
import type { End } from "../payments/delivery";
import { createAuthenticatedTransport, getProxyPaymasterUrl } from "./proxy";

type ReceiptReader = Pick<BundlerClient, "getUserOperationReceipt">;

/** Undefined while the operation has not been carried out. Rejects when nobody could say. */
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

/**
 * An operation whose calls were reverted is carried out too, in a transaction that succeeds: only its own
 * receipt tells.
 */
export const endIn = ({ success, reason, receipt }: UserOperationReceipt): End =>
  success
    ? { hash: receipt.transactionHash }
    : { reason: `execution reverted${reason ? `: ${reason}` : ""}` };

/** How operations under one nonce ended, of which at most one was carried out. */
export async function operationEnd(
  operations: Hex[],
  client?: ReceiptReader,
): Promise<End | undefined> {
  const reader = client ?? (await createReader());
  const receipts = await Promise.all(operations.map((hash) => readReceipt(reader, hash)));
  const receipt = receipts.find((found) => found !== undefined);
  return receipt && endIn(receipt);
}

async function createReader(): Promise<ReceiptReader> {
  const { createBundlerClient } = await loadEvm();
  const transport = await createAuthenticatedTransport(getProxyPaymasterUrl(config.chain.id));
  return createBundlerClient({ chain: config.chain, transport });
}
