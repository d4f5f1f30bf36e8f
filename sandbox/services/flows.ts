import { randomUUID } from "node:crypto";
import { networks } from "../chains/networks";
import type { StepPayment } from "../chains/transfers";
import type { Person } from "../people";
import { ok, Refusal, type Call, type World } from "../world";
import cctp from "./cctp";
import feePayer from "./feePayer";
import paymaster from "./paymaster";
import { signedIn } from "./session";
import solana from "./solana";

type StepType = "CCTP_BURN" | "CCTP_ATTESTATION" | "CCTP_CLAIM";
type StepStatus = "PENDING" | "SUBMITTED" | "READY" | "CONFIRMED" | "FAILED";

interface Step {
  stepId: string;
  stepType: StepType;
  status: StepStatus;
  txHash?: string;
  metadata?: Record<string, unknown> | undefined;
}

interface Plan {
  planId: string;
  type: string;
  status: string;
  sourceChain: string;
  destChain: string;
  amount: string;
  metadata: unknown;
  steps: Step[];
  createdAt: string;
}

interface StoredPlan {
  owner: Person;
  key: string;
  plan: Plan;
  /** The latest payment relayed for each step. */
  payments: Map<string, { hash: string; time: number }>;
}

const hour = 3_600_000;
/** After this time a transaction that has not landed on Solana never will. */
const solanaLandingWindow = 90_000;

/** The backend's transfer plans. Each read updates a plan from the chains. */
const service = (world: World) => {
  const { base, solana: sol } = networks[world.network];
  const stored: StoredPlan[] = [];
  const settings = {
    /** An unfinished plan expires after this many milliseconds. */
    lifetime: 24 * hour,
    /** While this is set, plans are not updated from the chains. */
    ignoresChains: false,
    /** The status of a plan that is under way. A later backend may have others. */
    underWay: "IN_PROGRESS",
  };

  function recordPayment({ planId, stepId, hash }: StepPayment) {
    const found = stored.find(({ plan }) => plan.planId === planId);
    found?.payments.set(stepId, { hash, time: world.clock.now() });
  }
  world.use(paymaster).onStepPayment(recordPayment);
  world.use(feePayer).onStepPayment(recordPayment);

  /** A payment's result; null while it is pending. */
  async function outcomeOf(chain: string, { hash, time }: { hash: string; time: number }) {
    if (chain === base.backendName) return world.use(paymaster).outcomeOf(hash);
    const landed = (await world.use(solana).open()).landed.get(hash);
    if (landed) return { done: !landed.failure, transactionHash: hash };
    return world.clock.now() - time > solanaLandingWindow
      ? { done: false, transactionHash: hash }
      : null;
  }

  async function followPayment({ plan, payments }: StoredPlan, step: Step) {
    const payment = payments.get(step.stepId);
    if (!payment || step.status === "CONFIRMED") return;
    const end = await outcomeOf(
      step.stepType === "CCTP_BURN" ? plan.sourceChain : plan.destChain,
      payment,
    );
    step.status = end ? (end.done ? "CONFIRMED" : "FAILED") : "SUBMITTED";
    if (end) {
      step.txHash = end.transactionHash;
      payments.delete(step.stepId);
    }
  }

  async function followAttestation({ plan: { sourceChain, steps } }: StoredPlan, step: Step) {
    const burn = steps.find(({ stepType }) => stepType === "CCTP_BURN")!;
    if (step.status !== "PENDING" || burn.status !== "CONFIRMED" || !burn.txHash) return;
    const domain = sourceChain === base.backendName ? 6 : 5;
    const attested = await world.use(cctp).attestationOf(domain, burn.txHash);
    if (!attested) return;
    step.status = "READY";
    step.metadata = { ...attested };
  }

  async function update(one: StoredPlan): Promise<Plan> {
    const { plan } = one;
    // An expired plan is final: the backend stops following its steps.
    if (plan.status === "EXPIRED") return plan;
    if (!settings.ignoresChains) {
      for (const step of plan.steps) {
        if (step.stepType === "CCTP_ATTESTATION") await followAttestation(one, step);
        else await followPayment(one, step);
      }
    }
    const has = (...states: StepStatus[]) =>
      plan.steps.some(({ status }) => states.includes(status));
    if (!has("PENDING", "SUBMITTED", "FAILED")) plan.status = "COMPLETED";
    else if (world.clock.now() - Date.parse(plan.createdAt) > settings.lifetime) {
      plan.status = "EXPIRED";
    } else if (has("FAILED")) plan.status = "FAILED";
    else plan.status = has("SUBMITTED", "READY", "CONFIRMED") ? settings.underWay : "PENDING";
    return plan;
  }

  function create(owner: Person, body: any): StoredPlan {
    const { idempotencyKey: key, type, sourceChain, destChain, amount, metadata } = body ?? {};
    const before = stored.find((one) => one.key === key && one.owner.id === owner.id);
    if (before) return before;
    const chains = [base.backendName, sol.backendName];
    if (!/^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i.test(String(key))) {
      throw new Refusal(400, "idempotencyKey must be a UUID");
    }
    if (type !== "SIMPLE_CCTP") throw new Refusal(400, `Unknown plan type ${type}`);
    if (!chains.includes(sourceChain) || !chains.includes(destChain) || sourceChain === destChain) {
      throw new Refusal(400, `No way from ${sourceChain} to ${destChain}`);
    }
    if (!/^[1-9]\d*$/.test(String(amount))) throw new Refusal(400, "amount must be in base units");
    const step = (stepType: StepType): Step => ({
      stepId: randomUUID(),
      stepType,
      status: "PENDING",
    });
    const one: StoredPlan = {
      owner,
      key,
      payments: new Map(),
      plan: {
        planId: randomUUID(),
        type,
        status: "PENDING",
        sourceChain,
        destChain,
        amount,
        metadata,
        steps: [step("CCTP_BURN"), step("CCTP_ATTESTATION"), step("CCTP_CLAIM")],
        createdAt: new Date(world.clock.now()).toISOString(),
      },
    };
    stored.push(one);
    return one;
  }

  return {
    settings,
    /** Overrides a step's state until another payment is relayed for it. */
    setStep(planId: string, stepType: StepType, change: Partial<Step>) {
      const { plan, payments } = stored.find((one) => one.plan.planId === planId)!;
      const step = plan.steps.find((one) => one.stepType === stepType)!;
      payments.delete(step.stepId);
      Object.assign(step, change);
    },

    routes: {
      "POST /backend/v1/flows/plans": async (call: Call) =>
        ok(await update(create(signedIn(world, call), call.body))),

      "GET /backend/v1/flows/plans": async (call: Call) => {
        const person = signedIn(world, call);
        const { query } = call;
        const plans: Plan[] = [];
        for (const one of stored) if (one.owner.id === person.id) plans.push(await update(one));
        const status = query.get("status");
        const found = plans.filter((plan) => !status || plan.status === status);
        if (query.get("sortOrder") !== "asc") found.reverse();
        const begin = Number(query.get("cursor") ?? 0);
        const limit = Number(query.get("limit") ?? 10);
        if (limit > 10) throw new Refusal(400, "limit must not be greater than 10");
        const end = begin + limit;
        return ok({
          items: found.slice(begin, end),
          nextCursor: end < found.length ? String(end) : undefined,
        });
      },

      "GET /backend/v1/flows/plans/:id": async (call: Call) => {
        const person = signedIn(world, call);
        const one = stored.find(
          ({ owner, plan }) => owner.id === person.id && plan.planId === call.params.id,
        );
        if (!one) throw new Refusal(404, "Plan not found");
        return ok(await update(one));
      },
    },
  };
};

export default service;
