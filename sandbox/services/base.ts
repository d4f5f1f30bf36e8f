import type { BaseChain } from "../chains/base/chain";
import { networks } from "../chains/networks";
import { createListeners, type ChainTransfer } from "../chains/transfers";
import { walletOf } from "../keys";
import { Refusal, type Call, type World } from "../world";

/**
 * The chain Base, started when it is first needed. To add a contract, write it in chains/base/contracts,
 * run chains/base/compile.ts, and let the service that needs it put it in place:
 * `world.use(base).prepare((chain) => chain.place("Vault", address))`.
 */
const service = (world: World) => {
  const network = networks[world.network].base;
  const transfers = createListeners<ChainTransfer>();
  const preparations: ((chain: BaseChain) => Promise<unknown>)[] = [];
  // Who signs up later starts with nothing.
  const holders = world.people.map(({ id }) => id);
  let opening: Promise<BaseChain> | undefined;

  const open = () => (opening ??= start());

  async function start(): Promise<BaseChain> {
    const { openBase } = await import("../chains/base/chain");
    const chain = await openBase(network, world.clock.now, transfers.tell);
    try {
      await furnish(chain);
      await chain.goLive();
      return chain;
    } catch (error) {
      await chain.stop();
      throw error;
    }
  }

  async function furnish(chain: BaseChain) {
    for (const id of holders) {
      const { address } = walletOf(id).ethereum;
      for (const { symbol, held } of network.tokens) {
        if (held) await chain.fund(address, symbol, held);
      }
    }
    for (const prepare of preparations) await prepare(chain);
  }

  return {
    open,
    /** Runs before anybody sees the chain. */
    prepare: (step: (chain: BaseChain) => Promise<unknown>) => void preparations.push(step),
    onTransfer: transfers.add,
    /** Somebody outside the app sends "12.5" of a token. */
    fund: async (to: string, symbol: string, amount: string) =>
      (await open()).fund(to, symbol, amount),
    /** In base units. */
    balanceOf: async (owner: string, symbol: string) => (await open()).balanceOf(owner, symbol),
    close: async () => (await opening?.catch(() => undefined))?.stop(),

    routes: {
      "POST /evm/:slug/:key": async ({ params, body }: Call) => {
        if (params.slug !== network.slug) throw new Refusal(404, `No chain ${params.slug} here`);
        return (await open()).forward(body);
      },
    },
  };
};

export default service;
