import { useEffect, useState } from "react";
import type { OfframpLink } from "@/shell/links/offrampLink";
import { useWalletAddresses } from "@/wallet/addresses";
import { useMultiChainBalance } from "@/wallet/balances/multiChainBalance";
import { usePayment } from "@/wallet/payments/usePayment";
import { findToken, useTokenSupported } from "@/wallet/tokens/registry";
import { parseOnramperTokenId } from "../tokens";
import { chainOfSale } from "./checks";
import type { SaleContext } from "./paySale";

const SETUP_TIMEOUT_MS = 30_000;

/**
 * The wallet of the sale's chain. It counts as loading until all of it has been read, but for 30 s at
 * most in each of the user's attempts.
 */
export function useSaleWallet(link: OfframpLink, attempt: number) {
  const chainId = chainOfSale(link);
  const { pay, isReady, fromAddress } = usePayment(chainId);
  const { evmAddress, solanaAddress } = useWalletAddresses();
  const registry = useTokenSupported(chainId);
  const symbol = parseOnramperTokenId(link.sourceCurrency ?? "")?.symbol;
  const token = findToken(registry.tokenRegistry, chainId, { symbol });
  // An older, lower balance from the cache would refuse a sale that the user can afford.
  const balance = useMultiChainBalance(token?.address, fromAddress, { chainId, staleTime: 0 });

  const [overdueAttempt, setOverdue] = useState(0);
  useEffect(() => {
    const timer = setTimeout(() => setOverdue(attempt), SETUP_TIMEOUT_MS);
    return () => clearTimeout(timer);
  }, [attempt]);

  const isBalanceRead = balance.data !== undefined && !balance.isError && !balance.isRefetching;
  const wallet: SaleContext["wallet"] =
    isReady && (token === null || isBalanceRead)
      ? { pay, evmAddress, solanaAddress, token: token ?? null, balance: balance.data }
      : undefined;
  return { wallet, isLoading: !wallet && overdueAttempt !== attempt };
}
