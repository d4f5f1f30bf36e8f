import { createHash } from "node:crypto";
import { networks, tokenOf, toUnits, type Chain, type Token } from "../chains/networks";
import { toBase58 } from "../chains/solana/base58";
import { day } from "../clock";
import { walletOf, type Wallet } from "../keys";
import prices from "../services/prices";
import type { World } from "../world";
import type { CctpBurn, CctpClaim, Exchange, Transfer } from "./records";

interface Ledger {
  add(transfer: Transfer): void;
  addBurn(burn: CctpBurn): void;
  addClaim(claim: CctpClaim): void;
  addExchange(exchange: Exchange): void;
}

type Movement = Pick<Transfer, "from" | "to" | "amount" | "flags"> & { token?: string };

interface Swap {
  owner: string;
  side: "buy" | "sell";
  symbol: string;
  /** Both in base units. */
  tokens: bigint;
  usdc: bigint;
}

interface ChainHistory {
  /** The seeded people's addresses, in the order of `world.people`. */
  owners: string[];
  /** An address that belongs to nobody in this world, the same for the same name. */
  outsider(name: string): string;
  /** Adds one transaction. A movement without a token is in USDC. */
  record(
    daysAgo: number,
    ...movements: Movement[]
  ): Pick<Transfer, "networkId" | "transactionHash" | "time">;
  /** Adds a swap between USDC and another token, with its fee. */
  swap(daysAgo: number, swap: Swap): void;
}

/** A feature's own part of the seeded history. The opening deposits make up for what it spends. */
export type HistoryExtra = (chains: { base: ChainHistory; solana: ChainHistory }) => void;

/** The first deposit lies before everything that a feature may add. */
const openingDaysAgo = 420;

const bytes = (seed: string) => createHash("sha512").update(`zorvi sandbox ${seed}`).digest();

/** Each chain's format for addresses and transaction hashes. */
const ethereum = {
  ownerOf: (wallet: Wallet) => wallet.ethereum.address.toLowerCase(),
  tokenOf: ({ address }: Token) => address.toLowerCase(),
  address: (seed: string) => `0x${bytes(seed).toString("hex", 0, 20)}`,
  hash: (seed: string) => `0x${bytes(seed).toString("hex", 0, 32)}`,
};
const solana: typeof ethereum = {
  ownerOf: (wallet) => wallet.solana.address,
  tokenOf: ({ address }) => address,
  address: (seed) => toBase58(bytes(seed).subarray(0, 32)),
  hash: (seed) => toBase58(bytes(seed)),
};

/** The dollars that each person paid to the next one, every three days, newest first. */
const payments = [
  ...["12.5", "8", "25", "3.75", "40", "6.2", "15", "19.99", "5", "32.4", "10", "4.5"],
  ...["27", "9.9", "18.75", "2", "60", "7.25", "14", "11.11", "20", "3", "45", "16.8"],
];

/**
 * Seeds each person's history so that it adds up to their starting balances: a deposit from
 * outside, the purchase of their tokens, a move to the other chain, and payments among each other.
 */
export function writeHistory(
  world: World,
  begin: number,
  people: string[],
  ledger: Ledger,
  extras: HistoryExtra[],
) {
  const wallets = people.map(walletOf);
  const network = networks[world.network];
  const dollars = (amount: string) => toUnits(amount, 6);

  function open(chain: Chain, style: typeof ethereum) {
    const usdc = style.tokenOf(tokenOf(chain, "USDC"));
    const owners = wallets.map(style.ownerOf);
    /** Each owner's net USDC outflow. */
    const spent = new Map(owners.map((owner) => [owner, 0n]));
    const count = (owner: string | null, amount: bigint) => {
      const before = owner ? spent.get(owner) : undefined;
      if (before !== undefined) spent.set(owner!, before + amount);
    };
    let transactions = 0;

    /** One transaction, and the dollars and other tokens that it moved. */
    function record(daysAgo: number, ...movements: Movement[]) {
      const transaction = {
        networkId: chain.networkId,
        transactionHash: style.hash(`${chain.networkId} transaction ${++transactions}`),
        time: Math.round(begin - daysAgo * day),
      };
      for (const [logIndex, { token = usdc, ...movement }] of movements.entries()) {
        // Seeded history predates the first block of the sandbox's chains.
        ledger.add({ ...transaction, blockNumber: 0, logIndex, token, ...movement });
        if (token !== usdc) continue;
        count(movement.from, movement.amount);
        count(movement.to, -movement.amount);
      }
      return transaction;
    }

    function swap(daysAgo: number, { owner, side, symbol, ...amounts }: Swap) {
      const cash = { token: usdc, amount: amounts.usdc };
      const asset = { token: style.tokenOf(tokenOf(chain, symbol)), amount: amounts.tokens };
      const [paid, received] = side === "buy" ? [cash, asset] : [asset, cash];
      const pool = style.address("pool");
      ledger.addExchange({
        ...record(
          daysAgo,
          { from: owner, to: pool, ...paid },
          { from: pool, to: owner, ...received },
          {
            from: owner,
            to: style.address("fee collector"),
            amount: cash.amount / 200n,
            flags: ["fee-collection"],
          },
        ),
        fromToken: paid.token,
        fromOwner: owner,
        fromAmount: paid.amount,
        toToken: received.token,
        toOwner: owner,
        toAmount: received.amount,
        swapSource: chain === network.base ? "Uniswap V3" : "Raydium",
      });
    }
    return { chain, usdc, owners, spent, record, swap, outsider: style.address };
  }

  const base = open(network.base, ethereum);
  const sol = open(network.solana, solana);
  for (const extra of extras) extra({ base, solana: sol });

  for (const [n, amount] of payments.entries()) {
    const { owners, record } = n % 3 === 2 ? sol : base;
    for (const [i, from] of owners.entries()) {
      const to = owners[(i + 1) % owners.length]!;
      record(3 * n + 2 + i / 7, { from, to, amount: dollars(amount) });
    }
  }

  const moved = dollars("50");
  const fee = dollars("0.005");
  for (const [i, depositor] of base.owners.entries()) {
    const mintRecipient = sol.owners[i]!;
    ledger.addBurn({
      ...base.record(75.02 + i / 7, { from: depositor, to: null, amount: moved }),
      burnToken: base.usdc,
      depositor,
      amount: moved,
      maxFee: 2n * fee,
      mintRecipient,
      destinationDomain: 5,
    });
    ledger.addClaim({
      ...sol.record(75 + i / 7, { from: null, to: mintRecipient, amount: moved - fee }),
      mintToken: sol.usdc,
      mintRecipient,
      amount: moved - fee,
      feeCollected: fee,
      sender: depositor,
      sourceDomain: 6,
    });
  }

  for (const { chain, owners, spent, record, swap, outsider } of [base, sol]) {
    for (const owner of owners) {
      for (const [n, { symbol, decimals, startingBalance }] of chain.tokens.entries()) {
        if (!startingBalance || symbol === "USDC") continue;
        const tokens = toUnits(startingBalance, decimals);
        const price = dollars(world.use(prices).priceOf(symbol));
        const usdc = (price * tokens) / 10n ** BigInt(decimals);
        swap(80 + n, { owner, side: "buy", symbol, tokens, usdc });
      }
      const held = dollars(tokenOf(chain, "USDC").startingBalance ?? "0");
      const amount = held + spent.get(owner)!;
      record(openingDaysAgo, { from: outsider("exchange"), to: owner, amount });
    }
  }
}
