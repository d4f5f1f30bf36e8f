import { readFileSync } from "node:fs";
import { join } from "node:path";
import type { ChainTransfer } from "../chains/transfers";
import { writeHistory, type HistoryExtra } from "../indexer/history";
import { matches, pageOf, type Filter } from "../indexer/lists";
import type { CctpBurn, CctpClaim, Exchange, Transaction, Transfer } from "../indexer/records";
import { Reply, type Call, type World } from "../world";
import addresses from "./addresses";
import base from "./base";
import solana from "./solana";

/** Returns flags for the transfers that it recognises. Addresses on Base are in lower case. */
type FlagRule = (transfer: ChainTransfer) => string[] | undefined | false;

const orders = {
  BLOCK_NUMBER_DESC: (a: Transfer, b: Transfer) => b.blockNumber - a.blockNumber,
  BLOCK_TIMESTAMP_DESC: (a: Transfer, b: Transfer) => b.time - a.time,
};

interface Page {
  filter?: Filter;
  first?: number;
  after?: string;
}

/** Many indexers send UTC without saying so. */
const isoTime = (time: number) => new Date(time).toISOString().slice(0, -1);

const isSame = (a: Transaction, b: Transaction) =>
  a.transactionHash === b.transactionHash && a.networkId === b.networkId;

/** The GraphQL indexer, from which the app reads its histories. */
const service = (world: World) => {
  const transfers: Transfer[] = [];
  const burns: CctpBurn[] = [];
  const claims: CctpClaim[] = [];
  const exchanges: Exchange[] = [];

  const flagRules: FlagRule[] = [];
  const extras: HistoryExtra[] = [];

  const indexer = {
    /** Live transfers are added automatically. */
    add: (transfer: Transfer) => void transfers.push(transfer),
    addBurn: (burn: CctpBurn) => void burns.push(burn),
    addClaim: (claim: CctpClaim) => void claims.push(claim),
    addExchange: (exchange: Exchange) => void exchanges.push(exchange),
  };
  world.use(base).onTransfer(indexer.add);
  world.use(solana).onTransfer(indexer.add);

  // Only the seeded people have a history. Deriving their wallets is slow, so it is written at the
  // first query.
  const begin = world.clock.now();
  const people = world.people.map(({ id }) => id);
  let isWritten = false;

  const typeOf = (address: string | null) =>
    address ? world.use(addresses).ownerOf(address)?.type : undefined;

  const flagsOf = (transfer: Transfer): string[] => {
    const { token, from, to, flags } = transfer;
    const isIn = (transaction: Transaction) => isSame(transaction, transfer);
    if (flags) return flags;
    const ruled = flagRules.flatMap((rule) => rule(transfer) || []);
    if (ruled.length > 0) return ruled;
    return [
      ...burns.filter(isIn).map(({ burnToken }) => burnToken === token && "cctp-burn"),
      ...claims.filter(isIn).map(({ mintToken }) => mintToken === token && "cctp-claim"),
      ...exchanges
        .filter(isIn)
        .flatMap(({ fromToken, fromOwner, toToken, toOwner }) => [
          fromToken === token && fromOwner === from && "swap-in",
          toToken === token && toOwner === to && "swap-out",
        ]),
    ].filter((flag) => flag !== false);
  };

  const idOf = ({ networkId, transactionHash }: Transaction) => `${networkId}-${transactionHash}`;

  const node = (transfer: Transfer) => ({
    id: `${idOf(transfer)}-${transfer.logIndex}`,
    amount: String(transfer.amount),
    fromAddress: transfer.from,
    toAddress: transfer.to,
    tokenAddress: transfer.token,
    fromZorviAddressOwnerType: () => typeOf(transfer.from),
    toZorviAddressOwnerType: () => typeOf(transfer.to),
    transactionHash: transfer.transactionHash,
    blockNumber: String(transfer.blockNumber),
    blockTimestamp: isoTime(transfer.time),
    assetType: "TOKEN",
    networkId: transfer.networkId,
    logIndex: transfer.logIndex,
    flags: () => flagsOf(transfer),
  });

  /** A resolver for records that match the schema, except for their bigints and their time. */
  const list =
    (records: Transaction[]) =>
    ({ filter = {}, ...page }: Page) => {
      const nodes = records.map((record) => ({
        id: idOf(record),
        blockTimestamp: isoTime(record.time),
        ...Object.fromEntries(
          Object.entries(record).map(([field, value]) => [
            field,
            typeof value === "bigint" ? String(value) : value,
          ]),
        ),
      }));
      return pageOf(
        nodes.filter((one) => matches(one, filter)),
        page,
      );
    };

  const queries = {
    assetTransfer: ({ id }: { id: string }) => transfers.map(node).find((one) => one.id === id),
    assetTransfers({
      orderBy = [],
      filter = {},
      ...page
    }: Page & { orderBy?: (keyof typeof orders)[] }) {
      const order = (a: Transfer, b: Transfer) =>
        [...orderBy.map((by) => orders[by](a, b)), b.time - a.time, b.logIndex - a.logIndex].find(
          (difference) => difference !== 0,
        ) ?? 0;
      const nodes = [...transfers].sort(order).map(node);
      return pageOf(
        nodes.filter((one) => matches(one, filter)),
        page,
      );
    },
    cctpBurns: list(burns),
    cctpClaims: list(claims),
    exchanges: list(exchanges),
  };

  async function open() {
    const { buildSchema, graphql } = await import("graphql");
    const schema = buildSchema(readFileSync(join(__dirname, "../indexer/schema.graphql"), "utf8"));
    return (source: string, variableValues: Record<string, unknown>) =>
      graphql({ schema, source, variableValues, rootValue: queries });
  }
  let opening: ReturnType<typeof open> | undefined;

  return {
    ...indexer,
    flagsOf,
    /** The flags of all matching rules add up, and replace those derived from swaps and moves. */
    addFlagRule: (rule: FlagRule) => void flagRules.push(rule),
    /** Adds transfers to the seeded history. Call it while the service is created. */
    addHistory: (extra: HistoryExtra) => void extras.push(extra),
    routes: {
      "POST /indexer": async ({ body }: Call) => {
        if (!isWritten) writeHistory(world, begin, people, indexer, extras);
        isWritten = true;
        const ask = await (opening ??= open());
        const result = await ask(String(body?.query), body?.variables ?? {});
        // A query that fails validation gets status 400.
        return new Reply(result.data === undefined ? 400 : 200, result, {
          "content-type": "application/graphql-response+json",
        });
      },
    },
  };
};

export default service;
