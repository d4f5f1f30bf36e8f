/** Transfer plans, as other features use them. */
export * from "./hooks";
export { TransferPlanBannerItem } from "./banner/TransferPlanBannerItem";
export { derivePlanStatus } from "./model";
export {
  transferPlanKeys,
  useCreatePlan,
  useFirstInProgressPlan,
  useInProgressPlans,
  usePlanDetail,
} from "./queries";
export { transferPlanService } from "./service";
export { ChainPairDisplay } from "./sheet/ChainPairDisplay";
export { StepLine, StepLineItem } from "./sheet/StepLine";
export { TransferPlanInfoContent } from "./sheet/TransferPlanInfoContent";
export { TransferPlanProgressContent } from "./sheet/TransferPlanProgressContent";
export { TransferPlanSheet } from "./sheet/TransferPlanSheet";
export {
  activePlanIdAtom,
  dismissedPlanIdAtom,
  pendingTransferInfoAtom,
  resetTransferPlanState,
  transferPlanSheetPhaseAtom,
  transferPlanSheetVisibleAtom,
} from "./state";
