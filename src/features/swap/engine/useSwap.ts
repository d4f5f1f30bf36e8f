import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useMemo, useRef, useState } from "react";
import { useMutation } from "@/core/useMutation";
import { usePayment } from "@/wallet/payments/usePayment";
import { formatFeeCollectionDisplay } from "../fees";
import { executeOrder } from "./execute";
import { swapFailureOf, type SwapFailure, type SwapResult, type SwapStatus } from "./model";
import { engineLog as log } from "./payment";
import {
  solanaSwapKeys,
  swapQueryKeys,
  useNeedsApproval,
  useSwapQuote,
  useSwapRequest,
  type SwapQuoteOptions,
} from "./queries";
import { formatQuoteForDisplay } from "./quotes";
import { useNetworkCost } from "./useNetworkCost";

interface SwapOptions extends SwapQuoteOptions {
  /** Only used to show the swap fee in dollars. */
  sellTokenPriceUsd?: string | null | undefined;
  /** Names the swap in the notice and the toast while its outcome is unknown; already translated. */
  label?: string | undefined;
  onSuccess?: ((result: SwapResult) => void) | undefined;
  onError?: ((failure: SwapFailure) => void) | undefined;
}

export type SwapEngine = ReturnType<typeof useSwap>;

/**
 * Quotes a swap, works out its fees and executes it. `executeSwap` and `executeSwapAsync` keep the
 * quote and the amounts of the render that they came from, so what was shown is what is sent.
 */
export function useSwap({ sellTokenPriceUsd, label, onSuccess, onError, ...options }: SwapOptions) {
  const queryClient = useQueryClient();
  const request = useSwapRequest(options);
  const { pair, chainId, networkType, user, fee, sellAmount } = request;
  const { data, isLoading: isLoadingQuote, error: quoteError, refetch } = useSwapQuote(request);
  const quote = data ?? null;
  const { needsApproval, isCheckingAllowance } = useNeedsApproval(request);
  const networkCost = useNetworkCost(request, quote);
  const { pay, isReady: hasSigner } = usePayment(chainId);

  const [status, setStatus] = useState<SwapStatus>("idle");
  const hasQuoteFailed = quoteError !== null;
  useEffect(() => {
    if (isLoadingQuote) setStatus("fetching-quote");
    else if (hasQuoteFailed) setStatus("quote-error");
    else if (quote) setStatus("quote-ready");
  }, [isLoadingQuote, hasQuoteFailed, quote]);

  const execution = useMutation({
    // The work is the variable, because TanStack Query would call the latest render's `mutationFn`.
    mutationFn: (run: () => Promise<SwapResult>) => run(),
    retry: false,
    onSuccess(result) {
      setStatus("success");
      log.info("Swap completed", { hash: result.hash, networkType: result.networkType });
      void queryClient.invalidateQueries({ queryKey: swapQueryKeys.quotes() });
      void queryClient.invalidateQueries({ queryKey: solanaSwapKeys.collectorAccounts });
      onSuccess?.(result);
    },
    onError(error) {
      setStatus("error");
      log.error("Swap failed", { error: error.message });
      onError?.(swapFailureOf(error));
    },
  });

  async function run() {
    if (!pair || !user || !quote) throw new Error("Missing required params for swap execution");
    setStatus("executing");
    const { buySymbol } = pair;
    log.info("Starting swap execution", { chainId, networkType, sellAmount, buySymbol });
    if (!hasSigner) {
      throw new Error(`${quote.networkType === "EVM" ? "EVM" : "Solana"} wallet not connected`);
    }
    return executeOrder({ quote, feeAmount: fee, userAddress: user, needsApproval, label, pay });
  }

  const isRunning = useRef(false);
  async function executeSwapAsync(): Promise<SwapResult> {
    if (isRunning.current) throw new Error("A swap is already running");
    isRunning.current = true;
    try {
      return await execution.mutateAsync(run);
    } finally {
      isRunning.current = false;
    }
  }

  const businessFee = useMemo(() => {
    if (!pair) return null;
    const { sellDecimals: decimals, sellSymbol: symbol } = pair;
    const priceUsd = sellTokenPriceUsd ?? (symbol === "USDC" ? "1" : null);
    const display = formatFeeCollectionDisplay({ feeAmount: fee, decimals, symbol, priceUsd });
    return display && { ...display, tokenSymbol: symbol };
  }, [pair, fee, sellTokenPriceUsd]);

  const isReady =
    quote !== null &&
    !isCheckingAllowance &&
    !execution.isPending &&
    !networkCost.isLoadingFeePayment &&
    !networkCost.feeConfigError;

  return {
    quote,
    formatted: quote && pair && formatQuoteForDisplay(quote, pair.buyDecimals),
    isLoadingQuote,
    quoteError,
    refetchQuote: refetch,
    needsApproval,
    isCheckingAllowance,
    ...networkCost,
    businessFee,
    status,
    isExecuting: execution.isPending,
    isSuccess: execution.isSuccess,
    isError: execution.isError,
    executionError: execution.error,
    result: execution.data ?? null,
    label,
    /** A failure is reported through `onError`. */
    executeSwap: () => void executeSwapAsync().catch(() => {}),
    executeSwapAsync,
    reset() {
      setStatus("idle");
      execution.reset();
    },
    isReady,
    canSwap: isReady && hasSigner,
  };
}
