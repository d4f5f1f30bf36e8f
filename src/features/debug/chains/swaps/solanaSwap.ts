import { instructionsOf, openSwapClient } from "@/features/swap/engine/executeSolanaSwap";
import {
  buildSwapTransaction,
  getSwapQuote,
  type RaydiumSwapQuote,
} from "@/features/swap/solana/client";
import { getSolanaChainConfig, getSolanaChainId, isSolanaChain } from "@/wallet/chains";
import { loadSolana } from "@/wallet/libraries";
import type { Pay } from "@/wallet/payments/pay";
import { BroadcastFailed, MISSING_SIGNATURE } from "@/wallet/solana/cosigned";
import { confirmed } from "../../payments";

export const SOLANA_SWAP_FLOW = "debug-solana-swap";

/** The demo trades devnet's tokens in every environment, so it only works in development. */
const network = "solana-devnet";

async function openClient(owner: string) {
  const client = await openSwapClient(getSolanaChainId(), owner);
  return { ...client, network } as const;
}

export async function quoteSolanaSwap(owner: string, sell: string, buy: string, amount: bigint) {
  const [client, { PublicKey }] = await Promise.all([openClient(owner), loadSolana()]);
  const mints = { inputMint: new PublicKey(sell), outputMint: new PublicKey(buy) };
  return getSwapQuote(client, { network, ...mints, amount, side: "exactIn" });
}

export async function executeSolanaSwap(pay: Pay, owner: string, quote: RaydiumSwapQuote) {
  async function buildTransaction() {
    const [client, { PublicKey }] = await Promise.all([openClient(owner), loadSolana()]);
    const chain = getSolanaChainConfig();
    const payer = chain && isSolanaChain(chain) && chain.feePayer.publicKey;
    const { transactions, lastValidBlockHeight } = await buildSwapTransaction(client, {
      quote,
      userAddress: client.owner,
      feePayer: payer ? new PublicKey(payer) : undefined,
    });
    const [transaction] = transactions;
    if (!transaction) throw new Error("No transactions to execute");
    return { transaction, lastValidBlockHeight, expectedInstructions: instructionsOf(transaction) };
  }

  const summary = { payee: owner, token: quote.inputMint.toBase58(), amount: quote.inputAmount };
  const outcome = await pay({
    flow: SOLANA_SWAP_FLOW,
    summary,
    buildTransaction,
    confirmedAt: Date.now(),
  });
  if (outcome.status === "failed") {
    const { error } = outcome;
    if (error instanceof BroadcastFailed) throw new Error(`Broadcast failed: ${error.message}`);
    if (error.message === MISSING_SIGNATURE) throw new Error("No transaction signature returned");
  }
  return confirmed(outcome);
}
