import { skipToken, useQuery, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import type { Address } from "viem";
import { logger } from "@/core/logger";
import { useMutation } from "@/core/useMutation";
import { centsToDollars, formatTokenAmount } from "@/i18n/format";
import { useIsCovered } from "@/ui/useIsCovered";
import { readEvmTokenBalance } from "@/wallet/evm/reads";
import { config } from "@/wallet/networkConfig";
import { dollarsToCents } from "../data/cardUtils";
import { collateralService, type WithdrawalParams } from "./service";

const log = logger.child({ hook: "CollateralHooks" });

export const collateralQueryKeys = {
  all: ["collateral"] as const,
  contracts: () => ["collateral", "contracts"] as const,
  contractsWithSync: (sync: boolean) => ["collateral", "contracts", { sync }] as const,
  withdrawalSignature: (params: WithdrawalParams) =>
    ["collateral", "withdrawal-signature", params] as const,
  /** It names the owner, so `useRefreshBalances` finds it. */
  tokenBalance: (owner: Address | undefined) => ["cardCollateralToken", owner] as const,
};

/** USDC in production, elsewhere a test token. */
export const { collateralToken } = config.creditCard;

/** What the owner holds of the collateral token. The balances are undefined until they have been read. */
export function useCardCollateralToken(owner: Address | undefined) {
  const { address, symbol, decimals } = collateralToken;
  const { data: balance } = useQuery({
    queryKey: collateralQueryKeys.tokenBalance(owner),
    queryFn: owner ? () => readEvmTokenBalance(address, owner) : skipToken,
  });
  const formattedBalance = balance === undefined ? undefined : formatTokenAmount(balance, decimals);
  return {
    tokenAddress: address,
    tokenSymbol: symbol,
    tokenDecimals: decimals,
    isTestToken: symbol === "rUSD",
    balance,
    formattedBalance,
    // Both tokens are worth one dollar.
    balanceUsd: formattedBalance,
  };
}

/** The card platform opens a new card's contract a little after the card. */
const CONTRACT_POLL_MS = 5_000;

export function useCollateralContracts(syncWithRemote = false, enabled = true) {
  const isCovered = useIsCovered();
  return useQuery({
    queryKey: collateralQueryKeys.contractsWithSync(syncWithRemote),
    queryFn: () => collateralService.getCollateralContracts(syncWithRemote),
    enabled,
    staleTime: 300_000,
    gcTime: 600_000,
    retry: 2,
    refetchInterval: ({ state: { data } }) =>
      !isCovered &&
      !!data &&
      !collateralService.getContractByChainId(data, config.chain.id) &&
      CONTRACT_POLL_MS,
  });
}

export function useCollateralDeposit(chainId?: number) {
  const { data: contracts, isLoading, isError, error } = useCollateralContracts();
  const contract =
    chainId === undefined
      ? contracts?.[0]
      : contracts && collateralService.getContractByChainId(contracts, chainId);
  return {
    contract,
    depositAddress: contract?.depositAddress,
    supportedTokens: contract ? collateralService.getSupportedTokens(contract) : [],
    isTokenSupported: (token: string) =>
      !!contract && collateralService.isTokenSupported(contract, token),
    isLoading,
    isUnavailable: isError && !contract,
    error,
    chainId: contract?.chainId,
  };
}

export const useWithdrawalSignature = (params?: WithdrawalParams, enabled = true) =>
  useQuery({
    queryKey: params ? collateralQueryKeys.withdrawalSignature(params) : ["null"],
    queryFn: params && enabled ? () => collateralService.getWithdrawalSignature(params) : skipToken,
    staleTime: 0,
    gcTime: 300_000,
    retry: false,
  });

/** Waits for the signature of the params that a call names, or else of the hook's own. */
export function useWithdrawalSignatureWithPolling(ownParams?: WithdrawalParams, maxRetries = 10) {
  const client = useQueryClient();
  const mutation = useMutation({
    async mutationFn(given: WithdrawalParams | void) {
      const params = given ?? ownParams;
      if (!params) throw new Error("Withdrawal parameters are required");
      const reply = await collateralService.waitForWithdrawalSignature(params, maxRetries);
      client.setQueryData(collateralQueryKeys.withdrawalSignature(params), reply);
      return reply;
    },
    // Asking for a signature moves no money.
    retry: 2,
    onError: (error, given) =>
      log.error("Failed to get withdrawal signature", error, { params: given ?? ownParams }),
  });
  return {
    ...mutation,
    isPolling: mutation.isPending,
    requestSignature: mutation.mutate,
    requestSignatureAsync: mutation.mutateAsync,
  };
}

export function useCollateralWithdrawal() {
  const client = useQueryClient();
  const [withdrawalParams, setParams] = useState<WithdrawalParams>();
  const wait = useWithdrawalSignatureWithPolling(withdrawalParams);
  return {
    initiateWithdrawal: (params: WithdrawalParams) => {
      log.info("Initiating withdrawal");
      setParams(params);
      return wait.requestSignatureAsync(params);
    },
    clearWithdrawal: () => {
      setParams(undefined);
      if (!withdrawalParams) return;
      client.removeQueries({ queryKey: collateralQueryKeys.withdrawalSignature(withdrawalParams) });
    },
    signatureData: wait.data,
    isLoading: wait.isPolling,
    isError: wait.isError,
    error: wait.error,
    isSignatureExpired: !!wait.data && collateralService.isSignatureExpired(wait.data),
    withdrawalParams,
  };
}

export function useCollateralOperations(chainId?: number) {
  const client = useQueryClient();
  const contracts = useCollateralContracts();
  const deposit = useCollateralDeposit(chainId);
  const withdrawal = useCollateralWithdrawal();
  return {
    contracts: contracts.data,
    contractsLoading: contracts.isLoading,
    contractsError: contracts.error,
    refreshContracts: () => client.invalidateQueries({ queryKey: collateralQueryKeys.contracts() }),
    depositAddress: deposit.depositAddress,
    supportedTokens: deposit.supportedTokens,
    isTokenSupported: deposit.isTokenSupported,
    initiateWithdrawal: withdrawal.initiateWithdrawal,
    clearWithdrawal: withdrawal.clearWithdrawal,
    withdrawalSignature: withdrawal.signatureData,
    isWithdrawalLoading: withdrawal.isLoading,
    withdrawalError: withdrawal.error,
    formatAmountForWithdrawal: dollarsToCents,
    parseAmountFromWithdrawal: centsToDollars,
    currentContract: deposit.contract,
    currentChainId: deposit.chainId,
  };
}
