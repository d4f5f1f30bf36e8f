import { useAtomValue } from "jotai";
import { useEffect, useRef } from "react";
import { store } from "@/core/store";
import { useActivePlan } from "../queries";
import { transferPlanSheetVisibleAtom } from "../state";
import { resumePlan } from "./useTransferPlan";

/**
 * Reopens the plan sheet on screens that spend USDC while a move is under way. Once the user has
 * closed it, it stays closed until another token option is selected.
 */
export function useAutoOpenTransferPlanSheet({ selectedTokenId }: { selectedTokenId: string }) {
  const isSheetVisible = useAtomValue(transferPlanSheetVisibleAtom, { store });
  const planId = useActivePlan()?.planId;
  const isUsdcCctpInProgress = selectedTokenId.includes("usd") && planId !== undefined;

  const seen = useRef({ isSheetVisible, selectedTokenId, isClosedByUser: false });
  useEffect(() => {
    const before = seen.current;
    const isClosedByUser =
      before.selectedTokenId === selectedTokenId &&
      (before.isClosedByUser || (before.isSheetVisible && !isSheetVisible));
    seen.current = { isSheetVisible, selectedTokenId, isClosedByUser };
    if (isUsdcCctpInProgress && !isSheetVisible && !isClosedByUser) resumePlan(planId);
  }, [selectedTokenId, isUsdcCctpInProgress, planId, isSheetVisible]);

  return { isUsdcCctpInProgress };
}
