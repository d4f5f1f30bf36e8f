import flows from "../../../../sandbox/services/flows";
import type { World } from "../../../../sandbox/world";
import { getBackendChainName, getDefaultChainId, getSolanaChainId } from "@/wallet/chains";
import { transferPlanService } from "../plan/service";

/** Dollars that have left Solana and haven't reached Base, until the result is called. */
export async function moveUnderWay(world: World) {
  const { planId } = await transferPlanService.createPlan({
    idempotencyKey: crypto.randomUUID(),
    type: "SIMPLE_CCTP",
    sourceChain: getBackendChainName(getSolanaChainId())!,
    destChain: getBackendChainName(getDefaultChainId())!,
    amount: "50000000",
    metadata: {
      transferType: "fast",
      amount: "50000000",
      amountDisplay: "50",
      fee: "0.02",
      recipient: "0x0000000000000000000000000000000000000001",
    },
  });
  const confirm = (...steps: ("CCTP_BURN" | "CCTP_ATTESTATION" | "CCTP_CLAIM")[]) =>
    steps.forEach((step) => world.use(flows).setStep(planId, step, { status: "CONFIRMED" }));
  confirm("CCTP_BURN");
  return () => confirm("CCTP_ATTESTATION", "CCTP_CLAIM");
}
