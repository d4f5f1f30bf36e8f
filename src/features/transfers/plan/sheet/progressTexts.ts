import type { i18n } from "@/i18n/i18n";
import {
  getStepByType,
  isBurned,
  isClaimOutstanding,
  type TransferPlan,
  type TransferPlanStep,
} from "../model";
import type { StepRow } from "./StepLine";

type Translate = typeof i18n.t;

const isSolana = (chain: string) => chain.includes("SOLANA");

/** What people call one of the backend's chains. */
export function chainNameOf(chain: string, t: Translate) {
  if (isSolana(chain)) return t("transferPlan.chain.solana");
  return chain.includes("BASE") ? t("transferPlan.chain.base") : chain;
}

export function stepRowsOf(plan: TransferPlan, t: Translate): StepRow[] {
  const { amountDisplay, amount = "", fee, transferType } = plan.metadata;
  const moved = amountDisplay ?? amount;
  const rowOf = ({ stepType }: TransferPlanStep): Omit<StepRow, "status"> => {
    switch (stepType) {
      case "CCTP_BURN":
        return {
          label: t("transferPlan.progress.stepLabel.burn", {
            amount: moved,
            chain: chainNameOf(plan.sourceChain, t),
          }),
          info:
            transferType === "fast" && fee ? t("transferPlan.info.moveFee", { fee }) : undefined,
        };
      case "CCTP_ATTESTATION":
        return {
          label: t("transferPlan.progress.stepLabel.attestation", {
            amount: moved,
            chain: chainNameOf(plan.destChain, t),
          }),
        };
      case "CCTP_CLAIM":
        return { label: t("transferPlan.progress.stepLabel.claim") };
      default:
        // The backend may know more kinds of steps than this version of the app.
        return { label: stepType };
    }
  };
  return plan.steps.map((step) => ({ ...rowOf(step), status: step.status }));
}

function completedText({ metadata: { context } }: TransferPlan, t: Translate) {
  switch (context?.type) {
    case "lucky_draw":
      return t("transferPlan.progress.status.completed.luckyDraw");
    case "withdraw":
      return t("transferPlan.progress.status.completed.withdraw");
    case "swap":
      return t("transferPlan.progress.status.completed.swap", {
        tokenName: context.params?.tokenName ?? t("transferPlan.progress.defaultTokenName"),
      });
    default:
      return t("transferPlan.progress.status.completed.default");
  }
}

/** How the device's part in a plan is getting on. */
interface DeviceState {
  isExecuting: boolean;
  /** Its last attempt has failed, and the backend doesn't know of that. */
  hasFailed: boolean;
}

/** Says where the money is: after the burn it is no longer on the chain that it left. */
function stoppedText(plan: TransferPlan, t: Translate) {
  const source = { chain: chainNameOf(plan.sourceChain, t) };
  if (isClaimOutstanding(plan)) {
    return t("transferPlan.progress.status.unclaimed", { chain: chainNameOf(plan.destChain, t) });
  }
  const burn = getStepByType(plan, "CCTP_BURN");
  if (burn?.status === "SUBMITTED" || burn?.isOpenOnDevice) {
    return t("transferPlan.progress.status.checking", source);
  }
  switch (plan.status) {
    case "FAILED":
      return t("transferPlan.progress.status.failed", source);
    case "EXPIRED":
      return t("transferPlan.progress.status.expired");
    default:
      return t("transferPlan.progress.status.stalled", source);
  }
}

/** What the user is told about a plan as a whole. */
export function statusTextOf(
  plan: TransferPlan,
  { isExecuting, hasFailed }: DeviceState,
  t: Translate,
): string {
  if (plan.status === "COMPLETED") return completedText(plan, t);
  const isStopped = plan.status === "FAILED" || plan.status === "EXPIRED" || hasFailed;
  if (isStopped && !isExecuting) return stoppedText(plan, t);
  // Also where the backend has given up: the device still brings home what was burned.
  return plan.status === "IN_PROGRESS" || isBurned(plan)
    ? t("transferPlan.progress.status.inProgress")
    : t("transferPlan.progress.status.starting");
}
