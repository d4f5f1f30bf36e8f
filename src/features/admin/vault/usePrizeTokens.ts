import { buildLuckyDrawTokenOptions } from "@/features/transfers/tokens/tokenOptions";
import { useChainAssets } from "@/wallet/balances/chainAssets";
import {
  getChainIdFromBackendName,
  getDefaultChainId,
  getSolanaChainId,
  type ChainId,
} from "@/wallet/chains";
import { findToken, useTokenSupported } from "@/wallet/tokens/registry";
import { getStockSymbols } from "@/wallet/tokens/stocks";
import type { PrizeEdit, PrizeTokenInfo } from "../campaigns/prizeAmount";
import { optionSymbolOf } from "./selection";

export type PrizeTokens = ReturnType<typeof usePrizeTokens>;

/** The tokens that can be a prize, with the administrator's own balances and their prices. */
export function usePrizeTokens() {
  const evm = useChainAssets(getDefaultChainId(), ["USDC", "BTC"]);
  const solana = useChainAssets(getSolanaChainId(), ["USDC", ...getStockSymbols()]);
  const { tokenRegistry } = useTokenSupported();
  const walletOn = (chainId: ChainId) => (chainId === evm.chainId ? evm : solana);

  function find(
    chainId: ChainId | null,
    query: Parameters<typeof findToken>[2],
  ): PrizeTokenInfo | null {
    const token = chainId && findToken(tokenRegistry, chainId, query);
    if (!token?.symbol || !token.address) return null;
    const { address, symbol, decimals, backendChain } = token;
    const priceUsd = walletOn(token.chainId).getToken(optionSymbolOf(symbol))?.priceUsd ?? null;
    return { tokenAddress: address, symbol, decimals, chainType: backendChain, priceUsd };
  }

  return {
    walletOn,
    find,
    ofTier: (tier: PrizeEdit) =>
      find(getChainIdFromBackendName(tier.chainType), { address: tier.rewardTokenAddress }),
    options: buildLuckyDrawTokenOptions({
      hasEVM: true,
      hasSolana: true,
      baseUsdcBalanceUsd: evm.tokens["USDC"]?.balanceUsd,
      btcBalanceUsd: evm.tokens["BTC"]?.balanceUsd,
      solanaUsdcBalanceUsd: solana.tokens["USDC"]?.balanceUsd,
      stockBalances: Object.fromEntries(
        solana.tokenList.map((asset) => [asset.symbol, asset.balanceUsd]),
      ),
    }),
  };
}
