import type { BundlerOptions } from "../chains/base/bundler";
import { networks } from "../chains/networks";
import { answerRpc, type RpcMethods } from "../chains/rpc";
import { createListeners, type StepPayment } from "../chains/transfers";
import { Refusal, type Call, type World } from "../world";
import base from "./base";
import { signedIn } from "./session";

/** The backend's proxy to the ERC-4337 bundler and paymaster on Base. */
const service = (world: World) => {
  const options: BundlerOptions = { strict: true, remembers: 2000n };
  const payments = createListeners<StepPayment>();
  let opening: Promise<RpcMethods> | undefined;
  const open = () => (opening ??= start());

  async function start() {
    const chain = await world.use(base).open();
    const { createBundler } = await import("../chains/base/bundler");
    return createBundler(chain, options);
  }

  return {
    options,
    onStepPayment: payments.add,
    /** Null while the operation has no receipt. */
    async outcomeOf(hash: string) {
      const receipt = (await (
        await open()
      ).eth_getUserOperationReceipt!(hash)) as {
        success: boolean;
        receipt: { transactionHash: string };
      } | null;
      return receipt && { done: receipt.success, transactionHash: receipt.receipt.transactionHash };
    },
    routes: {
      "POST /backend/v1/transaction/paymaster-rpc-proxy": async (call: Call) => {
        signedIn(world, call);
        const chainType = call.query.get("chainType");
        if (chainType !== networks[world.network].base.backendName) {
          throw new Refusal(400, `Operations on ${chainType} are not sponsored`);
        }
        const reply = await answerRpc(await open(), call.body);
        const [planId, stepId] = [call.query.get("planId"), call.query.get("stepId")];
        if (planId && stepId && "result" in reply && call.body.method === "eth_sendUserOperation") {
          payments.emit({ planId, stepId, hash: String(reply.result) });
        }
        return reply;
      },
    },
  };
};

export default service;
