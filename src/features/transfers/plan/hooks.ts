/** What screens need to spend dollars that may lie on the other chain. */
export { useCctpBridgeCalculator } from "../bridge/useCctpBridgeCalculator";
export { useTransferPlanBanner } from "./banner/useTransferPlanBanner";
export { useAutoOpenTransferPlanSheet } from "./sheet/useAutoOpenTransferPlanSheet";
export { useTransferPlan } from "./sheet/useTransferPlan";
export { useTransferPlanExecution } from "./useTransferPlanExecution";
