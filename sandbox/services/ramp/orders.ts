import { randomBytes, randomUUID } from "node:crypto";
import { toUnits, type ChainName } from "../../chains/networks";
import { day, minute } from "../../clock";
import { action } from "../../control/actions";
import type { Person } from "../../people";
import { Refusal, type World } from "../../world";
import base from "../base";
import indexer from "../indexer";
import solana from "../solana";
import vaults, { addressOn } from "../vaults";
import {
  amountOf,
  finalStatuses,
  isFinished,
  proceedsOf,
  statusOf,
  type FinalStatus,
  type Order,
  type Status,
  type Trade,
} from "./model";

const minimum = toUnits("5", 6);
const maximum = toUnits("10000", 6);

/** Ann's orders on Base. All are too old for a banner. */
const annsPast = [
  { daysAgo: 131, type: "BUY", amount: "200", status: "completed" },
  { daysAgo: 131.01, type: "BUY", amount: "200", status: "failed" },
  { daysAgo: 104, type: "SELL", amount: "75", status: "completed" },
  { daysAgo: 96, type: "SELL", amount: "40", status: "canceled" },
] as const;

const newTrade = (amount: string, paymentMethod: string): Trade => ({
  transactionId: randomBytes(13).toString("hex").toUpperCase(),
  paymentMethod,
  paid: toUnits(amount, 6),
});

/** The provider's side of purchases and sales. */
const service = (world: World) => {
  const chains = { base: world.use(base), solana: world.use(solana) };
  const ann = world.people[0]!;
  const begin = world.clock.now();
  let orders: Order[] | undefined;

  const newOrder = (
    person: Person,
    type: Order["type"],
    chain: ChainName,
    time: number,
  ): Order => ({
    id: randomUUID(),
    person,
    type,
    chain,
    wallet: addressOn(chain, person),
    createdAt: time,
    updatedAt: time,
    webhooks: [],
  });

  function report(order: Order, status: Status, time = world.clock.now()) {
    order.webhooks.unshift({ status, time });
    order.updatedAt = time;
  }

  const all = () =>
    (orders ??= annsPast.map(({ daysAgo, type, amount, status }) => {
      const order = newOrder(ann, type, "base", Math.round(begin - daysAgo * day) - minute);
      order.trade = newTrade(amount, "card");
      report(order, "pending", order.createdAt);
      report(order, status, order.createdAt + minute);
      return order;
    }));

  world.use(indexer).addHistory(({ base: { record, owners, outsider } }) => {
    const [wallet, provider] = [owners[0]!, outsider("ramp provider")];
    for (const { daysAgo, type, amount, status } of annsPast) {
      if (status !== "completed") continue;
      const trade = newTrade(amount, "card");
      if (type === "SELL") record(daysAgo, { from: wallet, to: provider, amount: trade.paid });
      else record(daysAgo, { from: provider, to: wallet, amount: proceedsOf(trade) });
    }
  });

  function open(person: Person, type: Order["type"], chain: ChainName) {
    const order = newOrder(person, type, chain, world.clock.now());
    all().push(order);
    return order;
  }

  /** The person has chosen an amount in the widget. */
  function start(order: Order, amount: string, paymentMethod: string) {
    if (order.webhooks.length > 0) throw new Refusal(409, "This order has been placed already");
    if (!/^\d+(\.\d{1,2})?$/.test(amount)) throw new Refusal(400, "Enter an amount such as 50");
    const trade = newTrade(amount, paymentMethod);
    if (trade.paid < minimum || trade.paid > maximum) {
      throw new Refusal(400, `Enter ${amountOf(minimum)} to ${amountOf(maximum)} dollars`);
    }
    order.trade = trade;
    report(order, "pending");
    if (order.type === "BUY") return order;

    const vault = world.use(vaults).create(`sale ${order.id}`, order.chain);
    trade.depositAddress = vault.address;
    vault.onDeposit(async ({ transactionHash }) => {
      const arrived = await vault.balanceOf("USDC");
      if (isFinished(order)) return;
      trade.transactionHash = transactionHash;
      report(order, "paid");
      await finish(order, arrived === trade.paid ? "completed" : "failed");
    });
    return order;
  }

  async function finish(order: Order, status: FinalStatus) {
    const { person, trade } = order;
    if (!trade || isFinished(order)) throw new Refusal(409, "This order is not in progress");
    const isSale = order.type === "SELL";
    if (status === "completed" && isSale && statusOf(order) !== "paid") {
      throw new Refusal(409, "The sale's USDC has not arrived");
    }
    // The report comes before the payment, so that a second call can't pay again.
    report(order, status);
    if (status !== "completed") return;
    if (isSale) return world.events.emit("rampSale", { person, usdc: trade.paid });
    const usdc = proceedsOf(trade);
    trade.transactionHash = await chains[order.chain].fund(order.wallet, "USDC", amountOf(usdc));
    world.events.emit("rampPurchase", { person, usdc, paid: trade.paid });
  }

  const inProgress = () => (orders ?? []).filter((order) => order.trade && !isFinished(order));
  const describe = ({ person, type, trade, id }: Order) =>
    `${person.email} ${type} ${amountOf(trade!.paid)} (${id.slice(0, 8)})`;

  return {
    all,
    open,
    start,
    finish,
    /** An order in progress, as if the person had gone through the widget. */
    place: (
      person: Person,
      terms: { type: Order["type"]; amount: string; chain?: ChainName | undefined },
    ) => start(open(person, terms.type, terms.chain ?? "base"), terms.amount, "bank transfer"),

    controls: {
      title: "Cash in and cash out",
      status: () => [`Orders in progress: ${inProgress().length}`],
      actions: [
        action(
          "Finish a ramp order",
          { order: () => inProgress().map(describe).reverse(), status: finalStatuses },
          ({ order, status }) =>
            finish(
              inProgress().find((one) => describe(one) === order)!,
              status as FinalStatus,
            ),
        ),
      ],
    },
  };
};

export default service;
