import { coins, NATIVE_TOKEN_ADDRESS } from "@/wallet/balances/holding";
import {
  getAvailableChains,
  getChainConfig,
  type ChainId,
  type NetworkType,
} from "@/wallet/chains";
import { findToken, type TokenRegistry } from "@/wallet/tokens/registry";

export interface BalanceRowSpec {
  chainId: ChainId;
  tokenAddress: string;
  userAddress: string;
  label: string;
}

const symbols: Record<NetworkType, string[]> = {
  EVM: ["USDC", "BTC"],
  SOLANA: ["USDC", "BTC", "NVDAX", "TSLAX", "SPYX", "GLDX"],
};

export const chainName = (chainId: ChainId) => getChainConfig(chainId)?.name ?? chainId;

/** For each chain with an owner: its coin, then the tokens that the registry lists on it. */
export const planRows = (
  registry: TokenRegistry | undefined,
  owners: Record<NetworkType, string | undefined>,
): BalanceRowSpec[] =>
  getAvailableChains().flatMap(({ id: chainId, name, networkType }) => {
    const userAddress = owners[networkType];
    if (!userAddress) return [];
    const row = (symbol: string, tokenAddress: string | undefined) =>
      tokenAddress ? [{ chainId, tokenAddress, userAddress, label: `${symbol} on ${name}` }] : [];
    return [
      ...row(coins[networkType].symbol, NATIVE_TOKEN_ADDRESS),
      ...symbols[networkType].flatMap((symbol) =>
        row(symbol, findToken(registry, chainId, { symbol })?.address),
      ),
    ];
  });
