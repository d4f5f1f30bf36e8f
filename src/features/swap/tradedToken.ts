import { CryptoIcon } from "@/i18n/tokens";
import { useRouteParams } from "@/ui/useRouteParams";
import { getAvailableChains, getDefaultChainId } from "@/wallet/chains";
import { getTokenDisplaySymbol } from "@/wallet/tokens/display";
import { getStockConfig } from "@/wallet/tokens/stocks";

export type TradedToken = ReturnType<typeof useTradedToken>;

/** The bitcoin or stock that the route's `token` and `chainId` name. */
export function useTradedToken() {
  const params = useRouteParams<{ token?: string; chainId?: string }>();
  const token = String(params.token || "BTC");
  const isBitcoin = token === "BTC" || token === "CBBTC";
  const stock = getStockConfig(token);
  const chain = getAvailableChains().find(({ id }) => id === params.chainId);
  return {
    token,
    isBitcoin,
    chainId: chain?.id ?? stock?.chainId ?? getDefaultChainId(),
    /** The symbol under which the registry, balances and prices know the token. */
    assetSymbol: isBitcoin ? "BTC" : token,
    displaySymbol: getTokenDisplaySymbol(token),
    name: isBitcoin ? "Bitcoin" : (stock?.name ?? token),
    icon: isBitcoin ? CryptoIcon.BTC : stock?.icon,
  };
}
