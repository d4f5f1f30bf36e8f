import type { Address } from "viem";
import { networks, tokenOf } from "../../../../sandbox/chains/networks";
import type { Sandbox } from "../../../../sandbox/server";
import { addressOn } from "../../../../sandbox/services/vaults";
import { getDefaultChainId, getSolanaChainId } from "@/wallet/chains";
import { loadSolana } from "@/wallet/libraries";
import { payAs } from "@/wallet/testing/pay";
import { executeOrder } from "../engine/execute";
import { openSwapClient } from "../engine/executeSolanaSwap";
import type { SwapOrder } from "../engine/payment";
import { normalizeEvmQuote, normalizeSolanaQuote } from "../engine/quotes";
import * as evm from "../evm/service";
import { splitGrossForChain } from "../fees";
import * as solana from "../solana/client";

type Pair = [sell: string, buy: string];

/** The parameters of Ann's swap on Base. */
export function evmParams({ world }: Sandbox, pair: Pair, sellAmount: bigint) {
  const [sellToken, buyToken] = pair.map(
    (symbol) => tokenOf(networks[world.network].base, symbol).address,
  ) as [Address, Address];
  const userAddress = addressOn("base", world.people[0]!) as Address;
  return { chainId: getDefaultChainId(), sellToken, buyToken, sellAmount, userAddress };
}

/** Signs Ann in and quotes a swap on Base, as the form would before she confirms. */
export async function evmOrder(sandbox: Sandbox, pair: Pair, gross: bigint): Promise<SwapOrder> {
  const chainId = getDefaultChainId();
  const pay = await payAs(sandbox, "ann", chainId);
  const { base, fee } = splitGrossForChain(chainId, gross);
  const params = evmParams(sandbox, pair, base);
  const { sellToken, userAddress } = params;
  const spender = evm.getSwapSpenderAddress(chainId)!;
  const isApproved = await evm.checkAllowance(chainId, sellToken, userAddress, spender, gross);
  const quote = normalizeEvmQuote(await evm.getSwapQuote(params), chainId);
  return { quote, feeAmount: fee, userAddress, needsApproval: !isApproved, pay };
}

/** Makes that swap, for tests of what other features do when a user has swapped. */
export const swapOnBase = async (sandbox: Sandbox, pair: Pair, gross: bigint) =>
  executeOrder(await evmOrder(sandbox, pair, gross));

/** Signs Ann in and quotes a swap on Solana. */
export async function solanaOrder(sandbox: Sandbox, pair: Pair, gross: bigint): Promise<SwapOrder> {
  const { world } = sandbox;
  const chainId = getSolanaChainId();
  const pay = await payAs(sandbox, "ann", chainId);
  const { PublicKey } = await loadSolana();
  const mintOf = (symbol: string) =>
    new PublicKey(tokenOf(networks[world.network].solana, symbol).address);
  const userAddress = addressOn("solana", world.people[0]!);
  const client = await openSwapClient(chainId, userAddress);
  const { base, fee } = splitGrossForChain(chainId, gross);
  const raw = await solana.getSwapQuote(client, {
    network: client.network,
    inputMint: mintOf(pair[0]),
    outputMint: mintOf(pair[1]),
    amount: base,
    side: "exactIn",
  });
  return { quote: normalizeSolanaQuote(raw, chainId), feeAmount: fee, userAddress, pay };
}
