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

/** The display name of a backend chain. */
export function chainNameOf(chain: string, t: Translate) {
  if (isSolana(chain)) return t("transferPlan.chain.solana");
  return chain.includes("BASE") ? t("transferPlan.chain.base") : chain;
}

/** Names a move by its amount and where it comes from. */
export function moveNameOf({ sourceChain, metadata }: TransferPlan, t: Translate) {
  return t("transferPlan.progress.stepLabel.burn", {
    amount: metadata.amountDisplay ?? metadata.amount ?? "",
    chain: chainNameOf(sourceChain, t),
  });
}

export function stepRowsOf(plan: TransferPlan, t: Translate): StepRow[] {
  const { amountDisplay, amount = "", fee, transferType } = plan.metadata;
  const moved = amountDisplay ?? amount;
  const rowOf = ({ stepType }: TransferPlanStep): Omit<StepRow, "status"> => {
    switch (stepType) {
      case "CCTP_BURN":
        return {
          label: moveNameOf(plan, t),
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

/** The state of the device's step executor. */
interface DeviceState {
  isExecuting: boolean;
  /** The last attempt failed, which the backend doesn't know. */
  hasFailed: boolean;
}

/** Says where the money is, which after the burn is no longer the source chain. */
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

/** The status line below the steps. */
export function statusTextOf(
  plan: TransferPlan,
  { isExecuting, hasFailed }: DeviceState,
  t: Translate,
): string {
  if (plan.status === "COMPLETED") return completedText(plan, t);
  const isStopped = plan.status === "FAILED" || plan.status === "EXPIRED" || hasFailed;
  if (isStopped && !isExecuting) return stoppedText(plan, t);
  // The device claims burned money even when the plan has expired.
  return plan.status === "IN_PROGRESS" || isBurned(plan)
    ? t("transferPlan.progress.status.inProgress")
    : t("transferPlan.progress.status.starting");
}
