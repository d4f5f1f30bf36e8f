import { skipToken, useQuery } from "@tanstack/react-query";
import type { Address } from "viem";
import { useEvmTokenBalances } from "@/wallet/balances/evmTokens";
import { coins, sumOf, withPrice } from "@/wallet/balances/holding";
import { useRefreshBalances } from "@/wallet/balances/refresh";
import { getDefaultChainId } from "@/wallet/chains";
import { getBalance } from "@/wallet/evm/reads";
import { balanceKeys } from "@/wallet/queryKeys";
import { useSpotPrice } from "@/wallet/tokens/prices";
import { findToken, useTokenSupported } from "@/wallet/tokens/registry";

export type WalletBalances = ReturnType<typeof useWalletBalances>;

/** What an address holds on the environment's EVM chain. */
export function useWalletBalances(address: Address | undefined) {
  const chainId = getDefaultChainId();
  const registry = useTokenSupported(chainId);
  const listed = ["USDC", "BTC"].map(
    (symbol) => findToken(registry.tokenRegistry, chainId, { symbol })?.address,
  );
  const addresses = listed.filter((token) => token !== undefined);
  const { data: tokens, isLoading } = useEvmTokenBalances(addresses, address);
  const native = useQuery({
    queryKey: balanceKeys.nativeBalance(address),
    queryFn: address ? () => getBalance(address) : skipToken,
    staleTime: 30_000,
    gcTime: 300_000,
  });
  const { data: ethPrice = null } = useSpotPrice("ETH", { enabled: Boolean(address) });
  const refreshBalances = useRefreshBalances();

  const eth = withPrice({ ...coins.EVM, balance: native.data ?? 0n }, ethPrice);
  const [usdc, btc] = listed.map((wanted) => tokens.find((token) => token.address === wanted));
  return {
    nativeBalance: eth.balance,
    usdcBalance: usdc?.balance ?? 0n,
    usdcDecimals: usdc?.decimals ?? 6,
    formattedUSDCBalance: usdc?.formattedBalance ?? "0",
    usdcBalanceUsd: usdc?.balanceUsd ?? null,
    btcBalance: btc?.balance ?? 0n,
    btcDecimals: btc?.decimals ?? 8,
    formattedBTCBalance: btc?.formattedBalance ?? "0",
    btcPriceUsd: btc?.priceUsd ?? null,
    btcBalanceUsd: btc?.balanceUsd ?? null,
    tokens,
    totalBalanceUsd: sumOf([eth, ...tokens]),
    isLoading: isLoading || native.isLoading || registry.isLoading,
    refresh: async () => address && refreshBalances(address),
  };
}
