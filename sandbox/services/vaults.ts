import { networks, type ChainName } from "../chains/networks";
import { createListeners, type ChainTransfer } from "../chains/transfers";
import { sandboxAddress, walletOf } from "../keys";
import type { Owner } from "../owners";
import type { Person } from "../people";
import { Refusal, type World } from "../world";
import addresses from "./addresses";
import base from "./base";
import indexer from "./indexer";
import solana from "./solana";

/** An account whose keys the backend holds, such as a draw's pot. Amounts are in base units. */
export interface Vault {
  chain: ChainName;
  address: string;
  /** The transfers that came in, oldest first. Seeded money is not among them. */
  deposits(): Promise<ChainTransfer[]>;
  onDeposit(listener: (transfer: ChainTransfer) => unknown): void;
  balanceOf(symbol: string): Promise<bigint>;
  /** Resolves to the transaction's hash, and rejects when the vault holds too little. */
  pay(to: string, symbol: string, units: bigint, flags?: string[]): Promise<string>;
  /** Gives the vault money to start with, without starting its chain. */
  seed(symbol: string, units: bigint): void;
}

export const addressOn = (chain: ChainName, { id }: Person): string =>
  walletOf(id)[chain === "base" ? "ethereum" : "solana"].address;

/** The chain that the backend's API calls "BASE_MAINNET" or the like. */
export function chainNamed(world: World, backendName: unknown): ChainName {
  const network = networks[world.network];
  if (backendName === network.base.backendName) return "base";
  if (backendName === network.solana.backendName) return "solana";
  throw new Refusal(400, `Unsupported chain ${String(backendName)}`);
}

const service = (world: World) => {
  const chains = { base: world.use(base), solana: world.use(solana) };
  const payoutFlags = new Map<string, string[]>();
  world.use(indexer).addFlagRule(({ transactionHash }) => payoutFlags.get(transactionHash));

  /** The same name always gives the same address. */
  function create(name: string, chain: ChainName, owner?: Owner): Vault {
    const account = `vault ${name}`;
    const address = sandboxAddress(chain, account);
    if (owner) world.use(addresses).register(address, owner);

    const deposits: ChainTransfer[] = [];
    const listeners = createListeners<ChainTransfer>();
    chains[chain].onTransfer((transfer) => {
      if (transfer.to !== address || !transfer.from) return;
      deposits.push(transfer);
      listeners.emit(transfer);
    });

    return {
      chain,
      address,
      async deposits() {
        if (chain === "base") await (await chains.base.open()).syncTransfers();
        return [...deposits];
      },
      onDeposit: (listener) => listeners.add((one) => world.background(() => listener(one))),
      balanceOf: (symbol) => chains[chain].balanceOf(address, symbol),
      async pay(to, symbol, units, flags) {
        const hash = await (await chains[chain].open()).payFrom(account, to, symbol, units);
        if (flags) payoutFlags.set(hash, flags);
        return hash;
      },
      seed: (symbol, units) =>
        chains[chain].prepare(async (opened) => opened.mint(address, symbol, units)),
    };
  }

  return { create };
};

export default service;
