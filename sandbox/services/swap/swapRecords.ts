import { networks, type ChainName } from "../../chains/networks";
import type { ChainTransfer } from "../../chains/transfers";
import { sandboxAddress } from "../../keys";
import type { World } from "../../world";
import addresses, { normalAddress } from "../addresses";
import base from "../base";
import indexer from "../indexer";
import solana from "../solana";
import { baseExchanges, feeCollectors, solanaPool } from "./venues";

/** A swap's transfer into the pool and the one out of it. They are reported in any order. */
interface Legs {
  paid?: ChainTransfer;
  received?: ChainTransfer;
}

/** Recognises swaps on both chains, records them in the indexer and emits `swapMade`. */
const service = (world: World) => {
  const swaps = new Map<string, Legs>();
  const venues = new Map<string | null, string>([
    ...baseExchanges[world.network].map((address) => [address, "Uniswap V3"] as const),
    [baseExchanges.main[0]!, "Aerodrome"],
    [solanaPool, "Raydium"],
  ]);

  const fees = new Map<string, bigint>();
  const isFeeCollector = (address: string | null) =>
    address === feeCollectors.base || address === feeCollectors.solana;

  function observe(chain: ChainName, transfer: ChainTransfer) {
    const { from, to, transactionHash } = transfer;
    if (isFeeCollector(to)) fees.set(transactionHash, transfer.amount);
    if (!venues.has(from) && !venues.has(to)) return;
    const legs = {
      ...swaps.get(transactionHash),
      [venues.has(to) ? "paid" : "received"]: transfer,
    };
    swaps.set(transactionHash, legs);
    if (legs.paid && legs.received) record(chain, legs.paid, legs.received);
  }

  function record(chain: ChainName, paid: ChainTransfer, received: ChainTransfer) {
    const { networkId, transactionHash, time } = paid;
    if (!paid.from || !received.to) return;
    world.use(indexer).addExchange({
      networkId,
      transactionHash,
      time,
      fromToken: paid.token,
      fromOwner: paid.from,
      fromAmount: paid.amount,
      toToken: received.token,
      toOwner: received.to,
      toAmount: received.amount,
      swapSource: venues.get(paid.to)!,
    });

    const owner = world.use(addresses).ownerOf(paid.from);
    if (!owner || !("person" in owner)) return;
    const symbolOf = ({ token }: ChainTransfer) =>
      networks[world.network][chain].tokens.find(({ address }) => normalAddress(address) === token)!
        .symbol;
    const [fromSymbol, toSymbol] = [symbolOf(paid), symbolOf(received)];
    const usdc = (fromSymbol === "USDC" ? paid : received).amount;
    const { person } = owner;
    world.events.emit("swapMade", { person, fromSymbol, toSymbol, usdc, transactionHash });
  }

  world.use(base).onTransfer((transfer) => observe("base", transfer));
  world.use(solana).onTransfer((transfer) => observe("solana", transfer));

  // Without its own flag, the network cost of a swap would be listed as a second swap.
  const feePayer = sandboxAddress("solana", "fee payer");
  world.use(indexer).addFlagRule(({ to, transactionHash }) => {
    const isNetworkCost = to === feePayer && swaps.has(transactionHash);
    return (isFeeCollector(to) || isNetworkCost) && ["fee-collection"];
  });

  return { feeOf: (transactionHash: string) => fees.get(transactionHash) ?? 0n };
};

export default service;
