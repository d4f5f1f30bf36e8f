import { createLazyChain } from "../chains/lazyChain";
import { networks } from "../chains/networks";
import { createListeners, type ChainTransfer } from "../chains/transfers";
import { walletOf } from "../keys";
import { Refusal, type Call, type World } from "../world";

/**
 * The Base chain, started on first use. To add a contract, put Name.sol into your service's folder,
 * run `npm run contracts`, and install it:
 * `world.use(base).prepare((chain) => chain.install(compiled, address, constructorArguments))`.
 */
const service = (world: World) => {
  const network = networks[world.network].base;
  const transfers = createListeners<ChainTransfer>();
  const { open, prepare, ifStarted } = createLazyChain({
    async start() {
      const { openBase } = await import("../chains/base/chain");
      return openBase(network, world.clock.now, transfers.emit);
    },
    goLive: (chain) => chain.goLive(),
    abort: (chain) => chain.stop(),
  });

  // Only the seeded people get starting balances; whoever signs up later has nothing.
  const holders = world.people.map(({ id }) => id);
  prepare(async (chain) => {
    for (const id of holders) {
      const { address } = walletOf(id).ethereum;
      for (const { symbol, startingBalance } of network.tokens) {
        if (startingBalance) await chain.fund(address, symbol, startingBalance);
      }
    }
  });
  world.clock.onChange(() => world.background(async () => (await ifStarted())?.syncTime()));

  return {
    open,
    prepare,
    ifStarted,
    onTransfer: transfers.add,
    /** Sends whole tokens, such as "12.5", from an account outside the app. */
    fund: async (to: string, symbol: string, amount: string) =>
      (await open()).fund(to, symbol, amount),
    /** In base units. */
    balanceOf: async (owner: string, symbol: string) => (await open()).balanceOf(owner, symbol),
    close: async () => (await ifStarted())?.stop(),

    routes: {
      "POST /evm/:slug/:key": async ({ params, body }: Call) => {
        if (params.slug !== network.slug) throw new Refusal(404, `No chain ${params.slug} here`);
        return (await open()).forward(body);
      },
    },
  };
};

export default service;
