import { day } from "../../clock";
import { toUnits } from "../../chains/networks";
import type { World } from "../../world";
import addresses from "../addresses";
import indexer from "../indexer";
import draws from "../luckydraw/draws";
import { endOf, shareOf, sumOf, unclaimedOf } from "../luckydraw/model";

const dollars = (amount: string) => toUnits(amount, 6);
const bills = ["64.2", "38.5", "72", "45.99", "51.3", "29.9"];

/**
 * Gives Ann a year of transfers of the kinds that everybody's seeded past lacks. Money arrives before
 * it is spent and every trade is undone later, so that she ends with what the chains say she holds.
 */
const service = (world: World) => {
  const begin = world.clock.now();
  world.use(indexer).addHistory(({ base, solana }) => {
    const ann = base.owners[0]!;
    const pay = (daysAgo: number, to: string, amount: string) =>
      base.record(daysAgo, { from: ann, to, amount: dollars(amount) });
    const receive = (daysAgo: number, from: string, amount: string) =>
      base.record(daysAgo, { from, to: ann, amount: dollars(amount) });

    for (let month = 0; month < 12; month++) {
      const payday = 30.4 * month + 26.3;
      receive(payday, base.outsider("employer"), "180");
      pay(payday - 3.2, base.outsider("landlord"), "120");
      pay(payday - 19.6, base.outsider("utility"), bills[month % bills.length]!);
    }

    const bitcoin = { owner: ann, symbol: "cbBTC", tokens: toUnits("0.0015", 8) };
    base.swap(200.4, { ...bitcoin, side: "buy", usdc: dollars("100") });
    base.swap(4.3, { ...bitcoin, side: "sell", usdc: dollars("108.45") });
    const nvidia = { owner: solana.owners[0]!, symbol: "NVDAX", tokens: toUnits("0.25", 8) };
    solana.swap(150.7, { ...nvidia, side: "buy", usdc: dollars("31.2") });
    solana.swap(12.6, { ...nvidia, side: "sell", usdc: dollars("36.85") });

    const person = world.people[0]!;
    for (const draw of world.use(draws).all()) {
      if (!draw.isSeeded || draw.chain !== "base" || draw.token.symbol !== "USDC") continue;
      const vault = draw.vault.address.toLowerCase();
      // What happens to a seeded draw later moves on the chain, and the indexer hears of it there.
      const record = (time: number, from: string, to: string, amount: bigint) =>
        time < begin && base.record((begin - time) / day, { from, to, amount });
      const prize = shareOf(draw, person);
      if (prize?.claimedAt) record(prize.claimedAt, vault, ann, prize.amount);
      if (draw.creator !== person) continue;
      record(draw.createdAt, ann, vault, sumOf(draw.shares));
      if (draw.status === "CANCEL") record(endOf(draw), vault, ann, sumOf(unclaimedOf(draw)));
    }

    const formerCard = base.outsider("Ann's former card");
    world.use(addresses).register(formerCard, { type: "VEVOZAVO" });
    pay(44.5, formerCard, "75");
    receive(18.4, formerCard, "22.4");

    // The app doesn't know this owner type, and calls the transfer just "Transfer".
    const treasury = base.outsider("treasury");
    world.use(addresses).register(treasury, { type: "TREASURY" });
    receive(33.2, treasury, "5");
  });
  return {};
};

export default service;
