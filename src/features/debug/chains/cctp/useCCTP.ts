import { useRef, useState } from "react";
import type { CctpClaimAttestation } from "@/features/transfers/cctp/attestation";
import {
  resolveCctpRoute,
  type CctpDirection,
  type CctpRoute,
} from "@/features/transfers/cctp/routes";
import { useRefreshBalances } from "@/wallet/balances/refresh";
import { useEIP7702Account } from "@/wallet/evm/useEIP7702Account";
import { forgetPayment } from "@/wallet/payments/journal";
import type { PaymentOptions } from "@/wallet/payments/payOnce";
import { useSolanaFee } from "@/wallet/solana/useSolanaFee";
import { useSolanaWallet } from "@/wallet/solana/useSolanaWallet";
import { failureText } from "../../failure";
import {
  checkAllowance,
  createCctpOperations,
  pollAttestation,
  type Burn,
  type Claim,
} from "./operations";

type Step = "burn" | "attestation" | "claim";

export interface CctpFlowState {
  direction: CctpDirection;
  step: Step;
  status: "idle" | "running" | "success" | "error";
  burnTxHash?: string;
  attestation?: CctpClaimAttestation;
  claimTxHash?: string;
  error?: string | undefined;
}

const failures = { burn: "Burn failed", attestation: "Attestation failed", claim: "Claim failed" };

function useCCTPOperations(route: CctpRoute) {
  const { kernelClient } = useEIP7702Account();
  const solanaWallet = useSolanaWallet(route.solanaNetwork);
  const fee = useSolanaFee(route.solanaNetwork);
  const owners = [kernelClient?.account.address, solanaWallet?.address];
  return { ...createCctpOperations(route, { kernelClient, solanaWallet, fee }), owners };
}

/** One move, step by step. A step never rejects: its failure is in `state`. Remount for another direction. */
export function useCCTP(direction: CctpDirection) {
  const route = resolveCctpRoute(direction)!;
  const operations = useCCTPOperations(route);
  const refreshBalances = useRefreshBalances();
  const initial: CctpFlowState = { direction, step: "burn", status: "idle" };
  const [state, setState] = useState(initial);
  const failedStep = useRef<() => Promise<void>>(undefined);

  const update = (part: Partial<CctpFlowState>) => setState((old) => ({ ...old, ...part }));

  async function run(step: Step, work: () => Promise<Partial<CctpFlowState>>): Promise<void> {
    update({ step, status: "running", error: undefined });
    try {
      update({ status: "success", ...(await work()) });
    } catch (error) {
      failedStep.current = () => run(step, work);
      update({ status: "error", error: failureText(error, failures[step]) });
    }
  }

  /** A retry asks under the same id, so it gets the hash of a payment that has landed late. */
  function runPayment(
    step: Step,
    pay: (payment: PaymentOptions) => Promise<Partial<CctpFlowState>>,
  ) {
    const payment: PaymentOptions = {
      flow: "debug-cctp",
      id: crypto.randomUUID(),
      confirmedAt: "any time",
    };
    return run(step, async () => {
      const result = await pay(payment);
      // An entry that stays in the journal does no harm, since its id is never used again.
      forgetPayment(payment).catch(() => {});
      for (const owner of operations.owners) if (owner) void refreshBalances(owner);
      return result;
    });
  }

  return {
    isReady: operations.isReady,
    state,
    reset() {
      failedStep.current = undefined;
      setState(initial);
    },
    burn: (burn: Burn) =>
      runPayment("burn", async (payment) => {
        const burnTxHash = await operations.burn(burn, payment);
        return { step: "attestation", burnTxHash };
      }),
    pollAttestation: (burnTxHash: string) =>
      run("attestation", async () => {
        const attestation = await pollAttestation(route, burnTxHash);
        return { step: "claim", attestation };
      }),
    claim: (claim: Claim) =>
      runPayment("claim", async (payment) => {
        const claimTxHash = await operations.claim(claim, payment);
        return { claimTxHash };
      }),
    retry: () => failedStep.current?.(),
    resume: (burnTxHash: string) =>
      update({ step: "attestation", status: "success", burnTxHash, error: undefined }),
    checkAllowance: (amount: bigint) => checkAllowance(route, amount),
  };
}
