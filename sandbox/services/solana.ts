import { createLazyChain } from "../chains/lazyChain";
import { networks } from "../chains/networks";
import { answerRpc } from "../chains/rpc";
import { createListeners, type ChainTransfer } from "../chains/transfers";
import { walletOf } from "../keys";
import type { Call, World } from "../world";

/**
 * The Solana chain, started on first use. A program that LiteSVM doesn't have can be emulated:
 * `world.use(solana).prepare(({ engine }) => engine.play(programId, handler))`.
 */
const service = (world: World) => {
  const network = networks[world.network].solana;
  const transfers = createListeners<ChainTransfer>();
  const { open, prepare } = createLazyChain({
    async start() {
      const { openSolana } = await import("../chains/solana/chain");
      return openSolana(network, world.clock.now, transfers.emit);
    },
    goLive: (chain) => chain.goLive(),
  });

  // Only the seeded people get starting balances; whoever signs up later has nothing.
  const holders = world.people.map(({ id }) => id);
  prepare((chain) => {
    for (const id of holders) {
      const { address } = walletOf(id).solana;
      for (const { symbol, startingBalance } of network.tokens) {
        if (startingBalance) chain.fund(address, symbol, startingBalance);
      }
    }
  });

  return {
    open,
    prepare,
    onTransfer: transfers.add,
    /** Sends whole tokens, such as "12.5", from an account outside the app. */
    fund: async (to: string, symbol: string, amount: string) =>
      (await open()).fund(to, symbol, amount),
    /** In base units. */
    balanceOf: async (owner: string, symbol: string) => (await open()).balanceOf(owner, symbol),

    routes: {
      "POST /solana": async ({ body }: Call) => {
        const { createSolanaRpc } = await import("../chains/solana/rpc");
        return answerRpc(createSolanaRpc(await open(), world.clock.now), body);
      },
    },
  };
};

export default service;
