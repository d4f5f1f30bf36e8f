import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useMutation } from "@/core/useMutation";
import type { EvmSwapParams } from "@/features/swap/evm/model";
import {
  checkAllowance,
  formatSwapQuote,
  getSwapQuote,
  getSwapSpenderAddress,
  swapKeys,
  validateSwapParams,
} from "@/features/swap/evm/service";
import { usePayment } from "@/wallet/payments/usePayment";
import { executeEvmSwap, log, type SwapExecutionResult, type SwapInput } from "./evmSwap";

interface Callbacks {
  onSuccess: (result: SwapExecutionResult) => void;
  onError: (error: Error) => void;
}

function useSwapQuote(params: EvmSwapParams) {
  const query = useQuery({
    queryKey: swapKeys.quote(params),
    queryFn() {
      log.debug("Fetching swap quote", { ...params, sellAmount: String(params.sellAmount) });
      try {
        validateSwapParams(params);
      } catch (error) {
        log.error("Invalid swap params", error);
        throw error;
      }
      return getSwapQuote(params);
    },
    enabled: params.sellAmount > 0n,
    staleTime: 10_000,
    gcTime: 30_000,
    retry: 2,
    refetchInterval: 15_000,
  });
  const { data: quote, isLoading, isError, error, refetch } = query;
  const formatted = quote && {
    ...formatSwapQuote(quote),
    ...(!quote.priceImpact && { priceImpact: "N/A" }),
  };
  return { quote, formatted, isLoading, isError, error, refetch };
}

/** `needsApproval` is undefined while there is no answer. */
function useTokenAllowance({ chainId, sellToken, sellAmount, userAddress }: EvmSwapParams) {
  const spender = getSwapSpenderAddress(chainId) ?? "0x";
  const { data: isEnough, isLoading } = useQuery({
    queryKey: swapKeys.allowance(chainId, sellToken, userAddress, spender),
    queryFn: () => checkAllowance(chainId, sellToken, userAddress, spender, sellAmount),
    enabled: spender !== "0x" && sellAmount > 0n,
    staleTime: 5000,
    gcTime: 10_000,
  });
  return { needsApproval: isEnough === undefined ? undefined : !isEnough, isLoading };
}

function useSwapExecute({ chainId }: EvmSwapParams, { onSuccess, onError }: Callbacks) {
  const { pay, isReady } = usePayment(chainId);
  const client = useQueryClient();
  const mutation = useMutation({
    retry: false,
    mutationFn: (input: SwapInput) => executeEvmSwap(isReady ? pay : undefined, input),
    onSuccess(result) {
      log.info("Swap successful", { hash: result.hash });
      void client.invalidateQueries({ queryKey: swapKeys.quotes() });
      onSuccess(result);
    },
    onError(error) {
      log.error("Swap failed", error);
      onError(error);
    },
  });
  return { mutation, isConnected: isReady };
}

/** Nothing is read while the amount is zero. */
export function useSwapEvm(params: EvmSwapParams, callbacks: Callbacks) {
  const { quote, formatted, isLoading, isError, error, refetch } = useSwapQuote(params);
  const { needsApproval, isLoading: isCheckingAllowance } = useTokenAllowance(params);
  const { mutation, isConnected } = useSwapExecute(params, callbacks);
  const input = { params, existingQuote: quote, needsApproval };
  const isFree = quote !== undefined && !mutation.isPending;
  return {
    quote,
    formatted,
    isLoadingQuote: isLoading,
    isQuoteError: isError,
    quoteError: error,
    refetchQuote: refetch,
    needsApproval,
    isCheckingAllowance,
    executeSwap: () => mutation.mutate(input),
    executeSwapAsync: () => mutation.mutateAsync(input),
    isSuccess: mutation.isSuccess,
    isError: mutation.isError,
    resetExecution: mutation.reset,
    isExecuting: mutation.isPending,
    executionError: mutation.error,
    executionResult: mutation.data,
    isReady: isFree && !isCheckingAllowance,
    canSwap: isFree && isConnected,
  };
}
