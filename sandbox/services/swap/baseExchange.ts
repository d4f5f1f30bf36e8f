import type { Address } from "viem";
import type { BaseChain } from "../../chains/base/chain";
import { networks, tokenOf, toUnits } from "../../chains/networks";
import type { World } from "../../world";
import base from "../base";
import prices from "../prices";
import contract from "./Exchange.json";
import { baseExchanges } from "./venues";

/** A pool of Aerodrome, or a fee tier of Uniswap V3. */
type Pool = "volatile" | "stable" | number;

/** The exchange contracts on Base. They trade bitcoin at the sandbox's price. */
const service = (world: World) => {
  const network = networks[world.network].base;
  const addresses = baseExchanges[world.network];
  const price = () => toUnits(world.use(prices).priceOf("BTC"), 6);

  async function callAll(chain: BaseChain, functionName: string, args: unknown[]) {
    const { encodeFunctionData } = await import("viem");
    const data = encodeFunctionData({ abi: contract.abi, functionName, args });
    for (const address of addresses) await chain.run({ to: address as Address, data });
  }

  world.use(base).prepare(async (chain) => {
    const tokens = ["USDC", "cbBTC"].map((symbol) => tokenOf(network, symbol).address);
    for (const address of addresses) await chain.install(contract, address, [...tokens, price()]);
  });

  world.use(prices).onChange((asset) => {
    if (asset !== "BTC") return;
    world.background(async () => {
      const chain = await world.use(base).ifStarted();
      if (chain) await callAll(chain, "setPrice", [price()]);
    });
  });

  const numberOf = (pool: Pool) => (typeof pool === "number" ? pool : Number(pool === "stable"));

  return {
    /** Makes a pool thin: a trade of so many dollars gets half of the price. Zero makes it deep again. */
    async setDepth(pool: Pool, dollars: number) {
      const units = toUnits(String(dollars), 6);
      await callAll(await world.use(base).open(), "setDepth", [numberOf(pool), units]);
    },

    /** Sets what a pool pays out after its own fee, in millionths. Zero removes the pool. */
    async setPayout(pool: Pool, millionths: number) {
      const chain = await world.use(base).open();
      await callAll(chain, "setPayout", [numberOf(pool), BigInt(millionths)]);
    },
  };
};

export default service;
