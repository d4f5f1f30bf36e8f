import { useMemo } from "react";
import { useKeyState } from "@/core/keys/KeyServiceProvider";
import type { Wallet } from "@/core/keys/model";
import { logger } from "@/core/logger";
import { useRefreshBalances } from "../balances/refresh";
import { getAvailableSolanaChains, type ChainId } from "../chains";
import { PaymentFailed } from "../payments/outcomes";
import type { PaymentOptions } from "../payments/payOnce";
import { findToken, useTokenSupported } from "../tokens/registry";
import { getSolBalance, getSplTokenBalance } from "./reads";
import {
  transferSol,
  transferSplToken,
  type SolanaWallet,
  type SolTransfer,
  type SplTokenTransfer,
} from "./sender";
import { useSolanaWallet } from "./useSolanaWallet";

const log = logger.child({ hook: "useSolanaPaymaster" });

/** Sends the signed-in user's funds on Solana, through the fee payer if the chain has one. */
export function useSolanaPaymaster(
  chainId: ChainId | undefined = getAvailableSolanaChains()[0]?.id,
  wallet?: Wallet,
) {
  const { user } = useKeyState();
  const sender = useSolanaWallet(chainId, wallet);
  const { tokenRegistry } = useTokenSupported(chainId);
  const refreshBalances = useRefreshBalances();

  const operations = useMemo(() => {
    async function send<Result>(pay: (from: SolanaWallet) => Promise<Result>) {
      if (!sender) throw new PaymentFailed("Solana account not initialized");
      try {
        return await pay(sender);
      } finally {
        void refreshBalances(sender.address);
      }
    }
    const getTokenBalance = async (mintAddress: string) =>
      sender ? (await getSplTokenBalance(mintAddress, sender.address, sender.chainId)).balance : 0n;
    return {
      transferSol: (transfer: SolTransfer, options?: PaymentOptions) =>
        send((from) => transferSol(from, transfer, options)),
      transferSplToken: (transfer: SplTokenTransfer, options?: PaymentOptions) =>
        send((from) => transferSplToken(from, transfer, options)),
      /** In lamports. */
      getBalance: async () => (sender ? getSolBalance(sender.address, sender.chainId) : 0n),
      getTokenBalance,
      async getUsdcBalance() {
        const usdc = sender && findToken(tokenRegistry, sender.chainId, { symbol: "USDC" });
        if (usdc) return getTokenBalance(usdc.address);
        if (sender) log.warn("USDC token not found in tokenRegistry");
        return 0n;
      },
    };
  }, [sender, tokenRegistry, refreshBalances]);

  const isKnown = user !== undefined;
  const missing = chainId ? "No Solana account found" : "No Solana chain configured";
  return {
    chainId,
    address: sender?.address,
    isReady: sender !== undefined,
    loading: !isKnown,
    error: user && !sender ? new Error(missing) : undefined,
    paymasterAddress: sender?.feePayer ?? "",
    hasPaymaster: Boolean(sender?.feePayer),
    ...operations,
  };
}
