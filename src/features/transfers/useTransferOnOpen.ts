import { useNavigation } from "expo-router";
import { useEffect, useRef, useState } from "react";
import { logger } from "@/core/logger";
import { useBiometricGuard } from "@/shell/biometrics/useBiometricGuard";
import { getChainConfig, type ChainId } from "@/wallet/chains";
import {
  OutcomeUnknown,
  PaymentFailed,
  type ChainTransferResult,
} from "@/wallet/payments/outcomes";
import { useSolanaFee } from "@/wallet/solana/useSolanaFee";
import { findToken, useTokenSupported } from "@/wallet/tokens/registry";
import { useChainTransfer } from "@/wallet/useChainTransfer";
import { baseUnitsOf } from "@/wallet/payments/baseUnits";

const log = logger.child({ hook: "usePayment" });

/** A payment as the user has reviewed it. */
export interface Payment {
  chainId: ChainId;
  toAddress: string;
  tokenSymbol: string;
  /** In whole tokens. */
  tokenAmount: string;
}

export type PaymentEnd =
  | {
      type: "sent";
      /** False when nobody knows whether the payment has reached the chain: it must not be repeated. */
      isAccepted: boolean;
      /** Empty while no explorer could show the transaction. */
      txHash: string;
    }
  /** The user has not passed the biometric check, and nothing was sent. */
  | { type: "refused" }
  /** Nothing was sent, for certain. */
  | { type: "failed"; error: unknown };

/** Only `PaymentFailed` proves that nothing moved. */
async function endOf(transfer: Promise<ChainTransferResult>): Promise<PaymentEnd> {
  try {
    const { hash } = await transfer;
    return { type: "sent", isAccepted: true, txHash: hash };
  } catch (error) {
    if (error instanceof PaymentFailed) return { type: "failed", error };
    log.warn("The end of a payment is not known", error);
    const isAccepted = error instanceof OutcomeUnknown && error.accepted;
    return { type: "sent", isAccepted, txHash: (isAccepted && error.signature) || "" };
  }
}

/**
 * Makes one payment for a screen that was opened to make it, as soon as the wallet is ready. `onEnd` is
 * called in any case, also after the user has left: `isShown` tells whether it may navigate.
 */
export function usePayment(
  { chainId, toAddress, tokenSymbol, tokenAmount }: Payment,
  onEnd: (end: PaymentEnd, isShown: () => boolean) => void,
) {
  const navigation = useNavigation();
  const { guard } = useBiometricGuard();
  const chain = useChainTransfer(chainId);
  const { tokenRegistry, isLoading: areTokensLoading } = useTokenSupported(chainId);
  // Before the price of the fee payer is known, the recipient would get another amount than was reviewed.
  const { isConfigLoading: isFeeLoading } = useSolanaFee(chainId);
  const canStart = chain.isReady && !chain.isLoading && !areTokensLoading && !isFeeLoading;

  async function pay(): Promise<PaymentEnd> {
    try {
      const token = findToken(tokenRegistry, chainId, { symbol: tokenSymbol });
      if (!token) {
        const network = getChainConfig(chainId)?.networkType ?? "EVM";
        throw new Error(`Unsupported token: ${tokenSymbol} on ${network}`);
      }
      const amount = baseUnitsOf(tokenAmount, token.decimals);
      if (!(await guard("transaction_confirm"))) return { type: "refused" };
      log.info("Executing transfer", { chainId, toAddress, tokenSymbol, tokenAmount });
      return await endOf(chain.transfer({ toAddress, tokenAddress: token.address, amount }));
    } catch (error) {
      return { type: "failed", error };
    }
  }

  const latest = useRef({ pay, onEnd });
  latest.current = { pay, onEnd };
  const hasBegun = useRef(false);
  const [isStarted, setStarted] = useState(false);
  useEffect(() => {
    if (!canStart || hasBegun.current) return;
    hasBegun.current = true;
    setStarted(true);
    void latest.current
      .pay()
      .then((end) => latest.current.onEnd(end, () => navigation.isFocused()));
  }, [canStart, navigation]);

  return { isStarted };
}
