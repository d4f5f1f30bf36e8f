import { skipToken, useQuery } from "@tanstack/react-query";
import type { Address } from "viem";
import { useEvmTokenBalances } from "@/wallet/balances/evmTokens";
import { coins, sumOf, withPrice } from "@/wallet/balances/holding";
import { useRefreshBalances } from "@/wallet/balances/refresh";
import { getDefaultChainId } from "@/wallet/chains";
import { readEvmBalance } from "@/wallet/evm/reads";
import { balanceKeys } from "@/wallet/queryKeys";
import { useSpotPrice } from "@/wallet/tokens/prices";
import { findToken, useTokenSupported } from "@/wallet/tokens/registry";

const unknown = { balance: null, formattedBalance: null, priceUsd: null, balanceUsd: null };

export type WalletBalances = ReturnType<typeof useWalletBalances>;

/** What an address holds on the environment's EVM chain. Null is what isn't known. */
export function useWalletBalances(address: Address | undefined) {
  const chainId = getDefaultChainId();
  const registry = useTokenSupported(chainId);
  const [usdc, btc] = ["USDC", "BTC"].map((symbol) =>
    findToken(registry.tokenRegistry, chainId, { symbol }),
  );
  const listed = [usdc, btc].filter((token) => token != null);
  const read = useEvmTokenBalances(
    listed.map((token) => token.address),
    address,
  );
  const native = useQuery({
    queryKey: balanceKeys.nativeBalance(address),
    queryFn: address ? () => readEvmBalance(address) : skipToken,
    staleTime: 30_000,
    gcTime: 300_000,
  });
  const { data: ethPrice = null } = useSpotPrice("ETH", { enabled: Boolean(address) });
  const refreshBalances = useRefreshBalances();

  const eth =
    native.data === undefined
      ? { balance: null, balanceUsd: null }
      : withPrice({ ...coins.EVM, balance: native.data }, ethPrice);
  const tokens = listed.map(
    ({ address: token, symbol, decimals }) =>
      read.data.find((balance) => balance.address === token) ?? {
        ...unknown,
        address: token,
        symbol,
        decimals,
      },
  );
  const heldOf = (token: typeof usdc) =>
    tokens.find(({ address: one }) => one === token?.address) ?? { ...unknown, decimals: null };
  const [heldUsdc, heldBtc] = [heldOf(usdc), heldOf(btc)];
  const holdings = [eth, ...tokens];
  const isWhole =
    listed.length > 0 &&
    holdings.every(({ balance, balanceUsd }) => balance === 0n || balanceUsd !== null);
  return {
    nativeBalance: eth.balance,
    usdcBalance: heldUsdc.balance,
    usdcDecimals: heldUsdc.decimals,
    formattedUSDCBalance: heldUsdc.formattedBalance,
    usdcBalanceUsd: heldUsdc.balanceUsd,
    btcBalance: heldBtc.balance,
    btcDecimals: heldBtc.decimals,
    formattedBTCBalance: heldBtc.formattedBalance,
    btcPriceUsd: heldBtc.priceUsd,
    btcBalanceUsd: heldBtc.balanceUsd,
    tokens,
    totalBalanceUsd: isWhole ? sumOf(holdings) : null,
    isLoading: read.isLoading || native.isLoading || registry.isLoading,
    refresh: async () => address && refreshBalances(address),
  };
}
