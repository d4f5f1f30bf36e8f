import { useQuery } from "@tanstack/react-query";
import type { Address } from "viem";
import { formatTokenAmount } from "@/i18n/format";
import { useWalletAddresses } from "../addresses";
import { getDefaultChainId } from "../chains";
import { readEvmBalance } from "../evm/reads";
import { balanceKeys } from "../queryKeys";
import { useSpotPrice } from "../tokens/prices";
import { findToken, useTokenSupported } from "../tokens/registry";
import { useEvmTokenBalance } from "./evmTokens";
import { coins, sumOf, withPrice } from "./holding";

/** The signed-in user's account on the EVM chain. Its balances are null while they are not known. */
export function useWalletAssets() {
  const { evmAddress: address, isLoading: accountLoading } = useWalletAddresses();
  const chainId = getDefaultChainId();
  const { tokenRegistry } = useTokenSupported(chainId);
  const useToken = (symbol: string) =>
    useEvmTokenBalance(findToken(tokenRegistry, chainId, { symbol })?.address, address);
  const usdc = useToken("USDC");
  const btc = useToken("BTC");

  const native = useQuery({
    queryKey: balanceKeys.nativeBalance(address),
    queryFn: () => readEvmBalance(address as Address),
    enabled: Boolean(address),
    staleTime: 30_000,
    gcTime: 300_000,
  });
  const { data: ethPrice = null } = useSpotPrice("ETH", { enabled: Boolean(address) });
  const eth =
    native.data === undefined
      ? null
      : {
          ...withPrice({ ...coins.EVM, balance: native.data }, ethPrice),
          formattedBalance: formatTokenAmount(native.data, coins.EVM.decimals, { precision: 6 }),
        };

  const tokens = [usdc, btc].filter((token) => token !== null);
  const tokensLoading = !usdc || !btc || native.isLoading;
  return {
    address,
    eth,
    usdc,
    btc,
    tokens,
    totalBalanceUsd: sumOf(eth ? [eth, ...tokens] : tokens),
    nativeBalance: eth?.balance ?? null,
    usdcBalance: usdc?.balance ?? null,
    formattedUSDCBalance: usdc?.formattedBalance ?? null,
    usdcBalanceUsd: usdc?.balanceUsd ?? null,
    btcBalance: btc?.balance ?? null,
    formattedBTCBalance: btc?.formattedBalance ?? null,
    btcPriceUsd: btc?.priceUsd ?? null,
    btcBalanceUsd: btc?.balanceUsd ?? null,
    isLoading: accountLoading || tokensLoading,
    accountLoading,
    tokensLoading,
    isRefetching: tokens.some(({ isRefetching }) => isRefetching),
    async refresh() {
      if (!address) return;
      await Promise.all([native.refetch(), ...tokens.map(({ refetch }) => refetch())]);
    },
  };
}
