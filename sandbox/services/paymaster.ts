import type { BundlerOptions } from "../chains/base/bundler";
import { networks } from "../chains/networks";
import { answerRpc, type RpcMethods } from "../chains/rpc";
import { Refusal, type Call, type World } from "../world";
import base from "./base";
import { signedIn } from "./session";

/** The backend's way to the provider that carries and pays user operations on Base. */
const service = (world: World) => {
  const options: BundlerOptions = { strict: true };
  let opening: Promise<RpcMethods> | undefined;

  async function open() {
    const chain = await world.use(base).open();
    const { createBundler } = await import("../chains/base/bundler");
    return createBundler(chain, options);
  }

  return {
    options,
    routes: {
      "POST /backend/v1/transaction/paymaster-rpc-proxy": async (call: Call) => {
        signedIn(world, call);
        const chainType = call.query.get("chainType");
        if (chainType !== networks[world.network].base.backendName) {
          throw new Refusal(400, `Operations on ${chainType} are not sponsored`);
        }
        return answerRpc(await (opening ??= open()), call.body);
      },
    },
  };
};

export default service;
