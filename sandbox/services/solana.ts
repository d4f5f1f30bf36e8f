import { networks } from "../chains/networks";
import { answerRpc, type RpcMethods } from "../chains/rpc";
import type { SolanaChain } from "../chains/solana/chain";
import { createListeners, type ChainTransfer } from "../chains/transfers";
import { walletOf } from "../keys";
import type { Call, World } from "../world";

/**
 * The chain Solana, started when it is first needed. To add a program that can't run here, let the service
 * that needs it take its part: `world.use(solana).prepare(({ engine }) => engine.play(id, act))`.
 */
const service = (world: World) => {
  const network = networks[world.network].solana;
  const transfers = createListeners<ChainTransfer>();
  const preparations: ((chain: SolanaChain) => unknown)[] = [];
  // Who signs up later starts with nothing.
  const holders = world.people.map(({ id }) => id);
  let opening: Promise<{ chain: SolanaChain; methods: RpcMethods }> | undefined;

  const open = () => (opening ??= start());

  async function start() {
    const { openSolana } = await import("../chains/solana/chain");
    const { createSolanaRpc } = await import("../chains/solana/rpc");
    const chain = openSolana(network, world.clock.now, transfers.tell);
    for (const id of holders) {
      const { address } = walletOf(id).solana;
      for (const { symbol, held } of network.tokens) if (held) chain.fund(address, symbol, held);
    }
    for (const prepare of preparations) await prepare(chain);
    chain.goLive();
    return { chain, methods: createSolanaRpc(chain, world.clock.now) };
  }

  return {
    open: async () => (await open()).chain,
    /** Runs before anybody sees the chain. */
    prepare: (step: (chain: SolanaChain) => unknown) => void preparations.push(step),
    onTransfer: transfers.add,
    /** Somebody outside the app sends "12.5" of a token. */
    fund: async (to: string, symbol: string, amount: string) =>
      (await open()).chain.fund(to, symbol, amount),
    /** In base units. */
    balanceOf: async (owner: string, symbol: string) =>
      (await open()).chain.balanceOf(owner, symbol),

    routes: {
      "POST /solana": async ({ body }: Call) => answerRpc((await open()).methods, body),
    },
  };
};

export default service;
