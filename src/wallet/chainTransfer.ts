import type { Address } from "viem";
import { encodeTransfer } from "./evm/calls";
import type { KernelClient, UserOperationCall } from "./evm/smartAccount";
import { paymentInList } from "./payments/journal";
import {
  beforeSending,
  OutcomeUnknown,
  PaymentFailed,
  type ChainTransferResult,
} from "./payments/outcomes";
import type { PaymentOptions } from "./payments/payOnce";
import { transferSol, transferSplToken, type SolanaWallet } from "./solana/sender";

/** The placeholder token address of a chain's native coin. */
export const NATIVE_TOKEN = "native";

export interface ChainTransferRequest {
  toAddress: string;
  /** `NATIVE_TOKEN`, or the address of a token. */
  tokenAddress: string;
  /** In base units. */
  amount: bigint;
  /** On Solana: the recipient gets the whole amount, whatever the transaction costs. */
  skipFeePayment?: boolean | undefined;
}

/**
 * Moves a user's funds on one chain. Both methods resolve once the payment is confirmed, and throw
 * `PaymentFailed` or `OutcomeUnknown` otherwise. Features use `usePayment`, which builds on this.
 */
export interface ChainSender {
  transfer(request: ChainTransferRequest, options?: PaymentOptions): Promise<ChainTransferResult>;
  /**
   * Atomic on Base. On Solana the transfers go one by one, and an error lists those that were `made`.
   * To continue, repeat the whole list under the same id, or the remaining transfers without one.
   */
  batchTransfer(
    requests: ChainTransferRequest[],
    options?: PaymentOptions,
  ): Promise<ChainTransferResult>;
}

export async function transferCall({
  toAddress,
  tokenAddress,
  amount,
}: ChainTransferRequest): Promise<UserOperationCall> {
  const to = toAddress as Address;
  if (tokenAddress === NATIVE_TOKEN) return { to, value: amount, data: "0x" };
  return { to: tokenAddress as Address, value: 0n, data: await encodeTransfer(to, amount) };
}

export function createEvmSender(client: KernelClient): ChainSender {
  async function batchTransfer(requests: ChainTransferRequest[], options?: PaymentOptions) {
    const calls = await beforeSending(() => Promise.all(requests.map(transferCall)));
    return { ...(await client.pay(calls, options)), paymasterUsed: true };
  }
  return { transfer: (request, options) => batchTransfer([request], options), batchTransfer };
}

export function createSolanaSender(wallet: SolanaWallet): ChainSender {
  async function transfer(
    { tokenAddress, ...request }: ChainTransferRequest,
    options?: PaymentOptions,
  ) {
    const { signature, paymasterUsed } = await (tokenAddress === NATIVE_TOKEN
      ? transferSol(wallet, request, options)
      : transferSplToken(wallet, { ...request, mintAddress: tokenAddress }, options));
    return { hash: signature, paymasterUsed };
  }

  async function batchTransfer(requests: ChainTransferRequest[], options?: PaymentOptions) {
    const made: ChainTransferResult[] = [];
    const names = requests.map(({ toAddress, tokenAddress, amount }) =>
      [toAddress, tokenAddress, amount].join(" "),
    );
    for (const [index, request] of requests.entries()) {
      const name = names[index]!;
      const equalBefore = names.slice(0, index).filter((other) => other === name).length;
      try {
        const id = options && paymentInList(options, `${name} ${equalBefore}`);
        made.push(await transfer(request, id && { ...options, ...id }));
      } catch (error) {
        if (error instanceof PaymentFailed || error instanceof OutcomeUnknown) error.made = made;
        throw error;
      }
    }
    return made.at(-1)!;
  }
  return { transfer, batchTransfer };
}
