import { useQuery } from "@tanstack/react-query";
import type { Address } from "viem";
import { useKeyState } from "@/core/keys/KeyServiceProvider";
import type { Wallet } from "@/core/keys/model";
import { getAccountByAddressFormat } from "@/wallet/addresses";
import { getDefaultChainId } from "@/wallet/chains";
import { NATIVE_TOKEN, transferCall } from "@/wallet/chainTransfer";
import type { UserOperationCall } from "@/wallet/evm/smartAccount";
import { openAccount } from "@/wallet/evm/useEIP7702Account";
import { createPay } from "@/wallet/payments/pay";
import { confirmRepeat } from "@/wallet/payments/usePayment";
import { confirmed } from "../payments";
import { debugKeys } from "../queries";

export const WALLET_FLOW = "debug-wallet";

async function setUp(owner: string | undefined) {
  if (!owner) {
    console.warn("No Ethereum account found in wallet");
    return null;
  }
  const { kernelClient } = await openAccount(owner as Address, "deployed");
  console.log("Kernel account address:", kernelClient.account.address);
  return kernelClient;
}

/** A wallet's Kernel 0.3.1 account. It has an address of its own, which the rest of the app never uses. */
export function useZeroDev(wallet: Wallet) {
  const { user } = useKeyState();
  const owner = getAccountByAddressFormat(wallet.accounts)?.address;
  const { data: kernelClient, refetch } = useQuery({
    queryKey: debugKeys.kernelAccount(owner),
    queryFn: () => setUp(owner),
    enabled: Boolean(user),
    staleTime: Infinity,
    structuralSharing: false,
  });

  function client() {
    if (!kernelClient) throw new Error("Kernel client not initialized");
    return kernelClient;
  }

  /** Resolves to the transaction's hash. Throws `PaymentFailed` or `OutcomeUnknown`. */
  async function sendRawUserOperation(calls: UserOperationCall[]) {
    const pay = createPay({ chainId: getDefaultChainId(), kernelClient: client(), confirmRepeat });
    // Only the same calls from the same account count as a repeat of an open payment.
    const { to, data, value } = calls.at(-1)!;
    const summary = { payee: to, token: `${client().account.address} ${data}`, amount: value };
    const payment = { flow: WALLET_FLOW, calls, summary, confirmedAt: Date.now() };
    return confirmed(await pay(payment)).hash;
  }

  return {
    scwAddress: kernelClient?.account.address,
    kernelClient,
    loading: !kernelClient,
    sendRawUserOperation,
    async sendUserOperation(toAddress: string, amount: bigint, tokenAddress = NATIVE_TOKEN) {
      const call = await transferCall({ toAddress, tokenAddress, amount });
      return sendRawUserOperation([call]);
    },
    signMessage: async (message: string) => client().account.signMessage({ message }),
    refresh: refetch,
  };
}
