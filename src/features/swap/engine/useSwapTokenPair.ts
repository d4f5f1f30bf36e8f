import { useMemo } from "react";
import type { ChainId } from "@/wallet/chains";
import { findToken, useTokenSupported } from "@/wallet/tokens/registry";
import type { SwapTokenPair } from "./model";
import { engineLog as log } from "./payment";

interface PairRequest {
  chainId: ChainId;
  sellSymbol: string;
  buySymbol: string;
}

/** Null while the token registry loads, and when it lacks one of the symbols. */
export function useSwapTokenPair(request?: PairRequest): SwapTokenPair | null {
  const { chainId, sellSymbol, buySymbol } = request ?? {};
  const { tokenRegistry } = useTokenSupported(chainId);
  return useMemo(() => {
    if (!chainId || !tokenRegistry) return null;
    const sell = findToken(tokenRegistry, chainId, { symbol: sellSymbol });
    const buy = findToken(tokenRegistry, chainId, { symbol: buySymbol });
    if (!sell || !buy) {
      const found = { sellFound: Boolean(sell), buyFound: Boolean(buy) };
      log.warn("Token not found in registry", { chainId, sellSymbol, buySymbol, ...found });
      return null;
    }
    return {
      chainId,
      sellToken: sell.address,
      sellSymbol: sell.symbol,
      sellDecimals: sell.decimals,
      buyToken: buy.address,
      buySymbol: buy.symbol,
      buyDecimals: buy.decimals,
    };
  }, [chainId, sellSymbol, buySymbol, tokenRegistry]);
}
