import { useQueryClient } from "@tanstack/react-query";
import { useNavigation } from "expo-router";
import { useState } from "react";
import type { Address } from "viem";
import { ApiError, InvalidReply, isConnectionLost, rawMessageOf } from "@/core/api/errors";
import { explainFailure } from "@/core/api/explainFailure";
import { UnconfirmedRequest } from "@/core/api/sendOnce";
import { logger } from "@/core/logger";
import { systemAlert } from "@/device/systemAlert";
import { parseTokenAmount } from "@/i18n/format";
import { i18n } from "@/i18n/i18n";
import { networkTypeOf } from "@/wallet/balances/holding";
import { getBackendChainName, getDefaultChainId, type ChainId } from "@/wallet/chains";
import { getErrorMessage } from "@/wallet/errorMessages";
import { readEvmTokenBalance } from "@/wallet/evm/reads";
import { OutcomeUnknown } from "@/wallet/payments/outcomes";
import { usePayment } from "@/wallet/payments/usePayment";
import { findToken, useTokenSupported } from "@/wallet/tokens/registry";
import {
  useActivateGroup,
  useCancelActiveGroup,
  useCancelDraftGroup,
  useCreateDraftGroup,
} from "../mutations";
import { describeRefund } from "../mine/refund";
import { draftGroupQuery, useGetDraftGroup } from "../queries";
import { DEFAULT_LUCKY_DRAW_CONFIG } from "../redPackets/defaults";
import { readGroup } from "./finishing";
import { splitPool, type DraftRequest } from "./form";
import { isNewDraft } from "./ownDraft";
import { fundingLabelOf, fundingOf, type PendingDraw } from "./pendingDraw";

const log = logger.child({ hook: "useLuckyDrawCreator" });

export interface DraftResult {
  groupId: string;
  shareCode: string;
  /** Empty when the backend sent none. */
  vaultAddress: string;
  /** The pool and its shares, in base units. */
  totalAmount: string;
  rewardAmounts: string[];
}

interface FundingStatus {
  vaultAddress: string;
  totalAmount: bigint;
  funded: boolean;
  checking: boolean;
}

interface FundingRequest {
  groupId: string;
  vaultAddress: string;
  tokenAddress: string;
  totalAmountOverride?: string;
  /** Names the payment while its end is unknown. */
  label?: string;
  /** When the user agreed. Hours later they may have made another draw. */
  confirmedAt: number;
}

/**
 * While this phone slept, the user's other one may have cancelled the draft, and nobody returns what arrives
 * after that.
 */
async function checkDraft(groupId: string) {
  const group = await readGroup(groupId);
  const isDraft = group ? group.status === "DRAFT" : isNewDraft(groupId);
  if (!isDraft) throw new Error(i18n.t("luckyDraw.status.cancelled"));
}

/**
 * A failed step in words for users. Payments and our own rules explain themselves, but of the failed
 * requests only a refusal does.
 */
export function reasonOf(failure: unknown, fallback: string) {
  const isRequest = failure instanceof ApiError || failure instanceof InvalidReply;
  return isRequest || isConnectionLost(failure)
    ? explainFailure(failure, { title: "", message: fallback }).message
    : rawMessageOf(failure, fallback);
}

export type LuckyDrawCreator = ReturnType<typeof useLuckyDrawCreator>;

/** The steps of creating a draw on one chain. A step that fails shows its message and throws. */
export function useLuckyDrawCreator(chainId: ChainId = getDefaultChainId()) {
  const client = useQueryClient();
  const navigation = useNavigation();
  const networkType = networkTypeOf(chainId);
  const { pay, isLoading: isWalletLoading } = usePayment(chainId);
  const { pay: payOnBase } = usePayment(getDefaultChainId());
  const { tokenRegistry } = useTokenSupported(chainId);
  const { data: draftGroup } = useGetDraftGroup();
  const createDraft = useCreateDraftGroup();
  const cancelDraft = useCancelDraftGroup();
  const activate = useActivateGroup();
  const cancelActive = useCancelActiveGroup();

  const [draft, setDraft] = useState<DraftResult>();
  const [fundingStatus, setFundingStatus] = useState<FundingStatus | null>(null);
  const [isFunding, setFunding] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const vaultAddress = draftGroup?.vaultAccountAddress ?? draft?.vaultAddress;
  const totalAmount = BigInt(draft?.totalAmount ?? 0);
  const rewardAmounts = draft?.rewardAmounts ?? [];

  function reset() {
    setDraft(undefined);
    setFundingStatus(null);
  }

  async function attempt<Result>(
    fallback: string,
    work: () => Promise<Result>,
    { silent = false } = {},
  ) {
    setError(null);
    try {
      return await work();
    } catch (failure) {
      // What may have taken effect has not failed.
      if (failure instanceof OutcomeUnknown || failure instanceof UnconfirmedRequest) throw failure;
      const message = reasonOf(failure, fallback);
      log.error(fallback, failure);
      setError(message);
      if (!silent && navigation.isFocused()) systemAlert("Error", message);
      throw failure;
    }
  }

  const createDraftGroup = (request: DraftRequest) =>
    attempt("Failed to create draft group", async () => {
      const shares = splitPool(request);
      const chainType = getBackendChainName(chainId);
      if (!chainType) throw new Error(`Backend chain name not found for ${chainId}`);
      const { tokenAddress, type, splitType, maxJoinCount, startDelaySeconds } = request;
      const schedule = type === "SCHEDULED" && { maxJoinCount, startDelaySeconds };
      const body = { chainType, tokenAddress, type, splitType, ...schedule };
      const group = await createDraft.mutateAsync(body);
      const created: DraftResult = {
        groupId: group.id,
        shareCode: group.shareCode,
        vaultAddress: group.vaultAccountAddress ?? "",
        totalAmount: parseTokenAmount(request.totalAmount, request.decimals),
        rewardAmounts: shares,
      };
      log.info("Draft group created", { groupId: group.id });
      setDraft(created);
      return created;
    });

  /** Pays at most once for a group. Throws `OutcomeUnknown` while the payment may still land. */
  const fundVaultAddress = (request: FundingRequest) =>
    attempt("Failed to fund vault address", async () => {
      const { groupId, vaultAddress: toAddress, tokenAddress, label, confirmedAt } = request;
      const amount = BigInt(request.totalAmountOverride ?? totalAmount);
      if (!toAddress || amount === 0n) throw new Error("Not ready to fund vault address");
      setFunding(true);
      const outcome = await pay({
        ...fundingOf(groupId),
        transfer: { toAddress, tokenAddress, amount, skipFeePayment: true },
        label,
        beforeLeaving: () => checkDraft(groupId),
        confirmedAt,
      });
      setFunding(false);
      if (outcome.status === "unknown") throw outcome.error;
      if (outcome.status === "failed") {
        // The error's own message may hold the RPC address with its access key.
        throw new Error(getErrorMessage(outcome.error), { cause: outcome.error });
      }
      setFundingStatus({
        vaultAddress: toAddress,
        totalAmount: amount,
        funded: true,
        checking: false,
      });
      return { hash: outcome.hash, networkType };
    });

  /**
   * Ends an open funding on Base unless it lands first. The journal tells which, because a failure here says
   * nothing about the funding.
   */
  const voidFunding = (draw: PendingDraw) => {
    const { vaultAddress, tokenAddress, amount } = draw.funding;
    return payOnBase({
      ...fundingOf(draw.groupId),
      label: fundingLabelOf(draw),
      calls: [],
      summary: { payee: vaultAddress, token: tokenAddress, amount: BigInt(amount) },
      // It moves no money.
      confirmedAt: "any time",
    });
  };

  const checkFundingStatus = (amount?: string, tokenAddress?: string) =>
    attempt("Failed to check funding status", async () => {
      if (networkType === "SOLANA") {
        log.warn("checkFundingStatus not yet implemented for Solana");
        return true;
      }
      const expected = BigInt(amount ?? totalAmount);
      if (!vaultAddress || expected === 0n) return false;
      const symbol = DEFAULT_LUCKY_DRAW_CONFIG.tokenSymbol;
      const token = tokenAddress ?? findToken(tokenRegistry, chainId, { symbol })?.address;
      if (!token) throw new Error(`Default token not available: ${symbol}`);
      const balance = await readEvmTokenBalance(token as Address, vaultAddress as Address);
      const funded = balance >= expected;
      setFundingStatus({ vaultAddress, totalAmount: balance, funded, checking: false });
      return funded;
    }).catch(() => false);

  const activateGroup = (
    groupId = draftGroup?.id,
    shares = rewardAmounts,
    { silent = false } = {},
  ) =>
    attempt(
      "Failed to activate group",
      async () => {
        if (!groupId) throw new Error("No draft group to activate");
        if (shares.length === 0) throw new Error("No reward amounts to activate with");
        await activate.mutateAsync({ groupId, rewardAmounts: shares });
        reset();
        return groupId;
      },
      { silent },
    );

  const cancelDraftGroup = (groupId: string) =>
    attempt("Failed to cancel draft", () => cancelDraft.mutateAsync(groupId).then(reset));

  const cancelActiveGroup = (groupId: string) =>
    attempt("Failed to cancel active group", async () => {
      const refund = await describeRefund(groupId, await cancelActive.mutateAsync(groupId));
      systemAlert("Group Cancelled", `Group cancelled successfully. Remaining rewards: ${refund}`);
    });

  return {
    draftGroup,
    /** Bypasses the cache: a draft that has gone live since it was cached must not be cancelled. */
    readDraftGroup: () => client.fetchQuery({ ...draftGroupQuery, staleTime: 0, retry: false }),
    vaultAddress,
    fundingStatus,
    error,
    totalAmount,
    rewardAmounts,
    isLoading: isWalletLoading || createDraft.isPending || activate.isPending || isFunding,
    cancelDraftPending: cancelDraft.isPending,
    cancelActivePending: cancelActive.isPending,
    networkType,
    chainId,
    createDraftGroup,
    fundVaultAddress,
    voidFunding,
    checkFundingStatus,
    activateGroup,
    cancelDraftGroup,
    cancelActiveGroup,
  };
}
