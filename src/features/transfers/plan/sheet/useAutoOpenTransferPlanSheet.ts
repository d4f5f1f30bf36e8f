import { useAtomValue } from "jotai";
import { useEffect, useRef } from "react";
import { store } from "@/core/store";
import { useHasActivePlan, useHeadPlan } from "../queries";
import { transferPlanSheetVisibleAtom } from "../state";
import { resumePlan } from "./useTransferPlan";

/**
 * Reopens the plan sheet on screens that spend USDC while a move is under way. Once the user has
 * closed it, it stays closed until another token option is selected.
 */
export function useAutoOpenTransferPlanSheet({ selectedTokenId }: { selectedTokenId: string }) {
  const isSheetVisible = useAtomValue(transferPlanSheetVisibleAtom, { store });
  const hasInFlightPlan = useHasActivePlan();
  const planId = useHeadPlan().data?.planId;
  const isUsdcCctpInProgress = selectedTokenId.includes("usd") && hasInFlightPlan;

  const seen = useRef({ isSheetVisible, selectedTokenId, isClosedByUser: false });
  useEffect(() => {
    const before = seen.current;
    const isClosedByUser =
      before.selectedTokenId === selectedTokenId &&
      (before.isClosedByUser || (before.isSheetVisible && !isSheetVisible));
    seen.current = { isSheetVisible, selectedTokenId, isClosedByUser };
    if (isUsdcCctpInProgress && planId && !isSheetVisible && !isClosedByUser) resumePlan(planId);
  }, [selectedTokenId, isUsdcCctpInProgress, planId, isSheetVisible]);

  return { isUsdcCctpInProgress };
}
