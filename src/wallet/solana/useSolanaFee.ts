import type { Connection, Transaction, VersionedTransaction } from "@solana/web3.js";
import { useQuery } from "@tanstack/react-query";
import { useMemo } from "react";
import { getChainConfig, isSolanaChain, type ChainId } from "../chains";
import { accountKeys } from "../queryKeys";
import { useSpotPrice } from "../tokens/prices";
import { toTransactionBase64, type TransactionInput } from "./encoding";
import {
  chainIdToSolanaChainType,
  getFeePaymentConfig,
  getFeePaymentQuote,
  type FeePaymentQuote,
} from "./feePayer";
import {
  addFeePayment,
  calculateFeePayment,
  calculateRemainingLamports,
  describeFeePayment,
  estimateFee,
  isFeePaymentNeeded,
  type ExpectedCost,
  type FeePayment,
} from "./feePayment";

const hour = 3_600_000;

/** The fee payer's rates, quotes and fee transfers. Disabled for chains without a fee payer. */
export function useSolanaFee(chainId?: ChainId, { enabled = true }: { enabled?: boolean } = {}) {
  const chain = chainId && getChainConfig(chainId);
  const feePayerAddress = chain && isSolanaChain(chain) ? chain.feePayer.publicKey : undefined;
  const chainType = chainIdToSolanaChainType(chainId ?? "solana");
  const isOn = enabled && feePayerAddress !== undefined;

  const { data: solPrice } = useSpotPrice("SOL", { enabled: isOn });
  const {
    data: config,
    isLoading,
    isError,
  } = useQuery({
    queryKey: accountKeys.feePaymentConfig(chainType),
    queryFn: () => getFeePaymentConfig(chainType),
    enabled: isOn,
    staleTime: 4 * hour,
    gcTime: 24 * hour,
  });

  const tools = useMemo(() => {
    const findTokenRatio = (mint: string) =>
      config?.ratios.find(({ mintAddress }) => mintAddress === mint);
    return {
      getConfig: () => getFeePaymentConfig(chainType),
      getQuote: (transaction: TransactionInput) =>
        getFeePaymentQuote({
          transactionBase64: toTransactionBase64(transaction),
          chain: chainType,
        }),
      isPaymentNeeded: isFeePaymentNeeded,
      getRemainingLamports: calculateRemainingLamports,
      findTokenRatio,

      /** What a quoted transaction costs in a token; null where the token is not accepted. */
      calculatePayment(quote: FeePaymentQuote, mint: string): FeePayment | null {
        const ratio = findTokenRatio(mint);
        const payment = ratio && calculateFeePayment(quote, ratio);
        return payment ? describeFeePayment(payment, solPrice) : null;
      },

      /** The same before there is a transaction. */
      estimateFeePayment(mint: string, options?: ExpectedCost): FeePayment | null {
        const ratio = findTokenRatio(mint);
        const payment = config && ratio && estimateFee(config, ratio, options);
        return payment ? describeFeePayment(payment, solPrice) : null;
      },

      injectFeePayment: async <Built extends Transaction | VersionedTransaction>(
        connection: Connection,
        transaction: Built,
        quote: FeePaymentQuote,
        mint: string,
        user: string,
      ): Promise<Built> =>
        feePayerAddress && config
          ? addFeePayment(connection, transaction, quote, config, [feePayerAddress, mint, user])
          : transaction,
    };
  }, [chainType, config, feePayerAddress, solPrice]);

  return {
    feePayerAddress,
    config,
    isConfigLoading: isLoading,
    isConfigError: isError,
    ataRentLamports: config?.ataRentLamports,
    exemptionLamports: config?.exemptionLamports,
    ...tools,
  };
}
