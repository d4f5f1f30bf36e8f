import { skipToken, useQuery } from "@tanstack/react-query";
import { DEVNET_NVDAX_MINT } from "@/core/constants";
import { useMutation } from "@/core/useMutation";
import { formatAmount } from "@/features/swap/engine/amounts";
import type { RaydiumSwapQuote } from "@/features/swap/solana/client";
import { CCTP_CONFIG_SOLANA } from "@/features/transfers/cctp/routes";
import { useDebouncedValue } from "@/ui/useDebouncedValue";
import { getSolanaChainId } from "@/wallet/chains";
import { usePayment } from "@/wallet/payments/usePayment";
import { failureText } from "../../failure";
import { debugKeys } from "../../queries";
import { executeSolanaSwap, quoteSolanaSwap, SOLANA_SWAP_FLOW } from "./solanaSwap";
import { SwapPanel } from "./SwapPanel";
import { useSwapForm } from "./useSwapForm";

const usdc = { symbol: "USDC", address: CCTP_CONFIG_SOLANA["solana-devnet"].usdcMint, decimals: 6 };
const nvdax = { symbol: "NVDAX", address: DEVNET_NVDAX_MINT, decimals: 8 };

export function SolanaSwapDemo() {
  const chainId = getSolanaChainId();
  const { pay, isReady, fromAddress: owner } = usePayment(chainId);
  const form = useSwapForm(usdc, nvdax);
  const { sell, buy, amount } = form;

  // The key holds the amount as typed, so a quote for an earlier amount is never shown or swapped.
  const isSettled = useDebouncedValue(amount, 500) === amount;
  const {
    data: quote,
    isFetching,
    error,
  } = useQuery({
    queryKey: debugKeys.solanaQuote(sell.address, amount),
    queryFn:
      owner && amount && isSettled
        ? () => quoteSolanaSwap(owner, sell.address, buy.address, amount)
        : skipToken,
    staleTime: Infinity,
    gcTime: 0,
    retry: false,
  });
  const swap = useMutation({
    retry: false,
    mutationFn: (shown: RaydiumSwapQuote) => executeSolanaSwap(pay, owner!, shown),
    onSuccess: form.onSuccess,
    onError: form.onError,
  });

  if (!owner) return null;
  const bought = (units: bigint) => `${formatAmount(units, buy.decimals)} ${buy.symbol}`;
  return (
    <SwapPanel
      title="Solana Swap POC"
      flow={SOLANA_SWAP_FLOW}
      chainId={chainId}
      strategy="Raydium (Devnet)"
      form={form}
      isQuoting={isFetching}
      quoteLines={
        quote && [
          `You will receive: ~${bought(quote.outputAmount)}`,
          `Min received: ${bought(quote.minOutputAmount)}`,
          `Price impact: ${(quote.priceImpact * 100).toFixed(4)}%`,
          `Slippage: ${quote.slippageBps / 100}%`,
          `Route: ${quote.routes.map(({ poolType }) => poolType).join(" → ")}`,
        ]
      }
      quoteError={error ? failureText(error, "Failed to get quote") : undefined}
      canSwap={quote !== undefined && isReady && !isFetching}
      isExecuting={swap.isPending}
      hash={swap.data?.hash}
      swapError={swap.error}
      onSwitch={() => {
        form.switchDirection();
        swap.reset();
      }}
      onSwap={() => quote && swap.mutate(quote)}
    />
  );
}
