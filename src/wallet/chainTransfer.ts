import type { Address } from "viem";
import { encodeTransfer } from "./evm/calls";
import { payWithCalls, type KernelClient, type UserOperationCall } from "./evm/smartAccount";
import { paymentInList, type PaymentId } from "./payments/journal";
import {
  beforeSending,
  OutcomeUnknown,
  PaymentFailed,
  type ChainTransferResult,
} from "./payments/outcomes";
import { transferSol, transferSplToken, type SolanaWallet } from "./solana/sender";

/** Stands for a chain's own coin where a token's address is asked for. */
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
 * Moves a user's funds on one chain. Both ways give a result when the payment is confirmed; else they throw
 * `PaymentFailed` or `OutcomeUnknown`. With an id of its own a payment is made once, however often it is
 * asked for.
 */
export interface ChainSender {
  transfer(request: ChainTransferRequest, id?: PaymentId): Promise<ChainTransferResult>;
  /**
   * On Base all are made or none; on Solana one after another, and what is thrown tells which were `made`.
   * To go on from there, ask with an id for the whole list again; without one, only for those not made.
   */
  batchTransfer(requests: ChainTransferRequest[], id?: PaymentId): Promise<ChainTransferResult>;
}

async function callOf({
  toAddress,
  tokenAddress,
  amount,
}: ChainTransferRequest): Promise<UserOperationCall> {
  const to = toAddress as Address;
  if (tokenAddress === NATIVE_TOKEN) return { to, value: amount, data: "0x" };
  return { to: tokenAddress as Address, value: 0n, data: await encodeTransfer(to, amount) };
}

export function createEvmSender(client: KernelClient): ChainSender {
  async function batchTransfer(requests: ChainTransferRequest[], id?: PaymentId) {
    const calls = await beforeSending(() => Promise.all(requests.map(callOf)));
    return { hash: await payWithCalls(client, calls, id), paymasterUsed: true };
  }
  return { transfer: (request, id) => batchTransfer([request], id), batchTransfer };
}

export function createSolanaSender(wallet: SolanaWallet): ChainSender {
  async function transfer({ tokenAddress, ...request }: ChainTransferRequest, id?: PaymentId) {
    const { signature, paymasterUsed } = await (tokenAddress === NATIVE_TOKEN
      ? transferSol(wallet, request, id)
      : transferSplToken(wallet, { ...request, mintAddress: tokenAddress }, id));
    return { hash: signature, paymasterUsed };
  }

  async function batchTransfer(requests: ChainTransferRequest[], id?: PaymentId) {
    const made: ChainTransferResult[] = [];
    const names = requests.map(({ toAddress, tokenAddress, amount }) =>
      [toAddress, tokenAddress, amount].join(" "),
    );
    for (const [index, request] of requests.entries()) {
      const name = names[index]!;
      const equalBefore = names.slice(0, index).filter((other) => other === name).length;
      try {
        made.push(await transfer(request, id && paymentInList(id, `${name} ${equalBefore}`)));
      } catch (error) {
        if (error instanceof PaymentFailed || error instanceof OutcomeUnknown) error.made = made;
        throw error;
      }
    }
    return made.at(-1)!;
  }
  return { transfer, batchTransfer };
}
