import { randomUUID } from "node:crypto";
import { day, hour } from "../../clock";
import type { Person } from "../../people";
import { ok, type Call, type World } from "../../world";
import { signedIn } from "../session";
import { dollars, drawNames, tokenName, tokens, usdcAmount } from "./wording";

interface Activity {
  service: string;
  activityType: string;
  headline: string;
  subline: string;
  amountDisplay: string;
  fiatDisplay?: string;
}

const shownCount = 10;

const swap = (from: string, to: string, usdc: bigint): Activity => ({
  service: "SWAP",
  activityType: "SWAP_COMPLETED",
  headline: "Swap completed",
  subline: `${tokenName(from)} to ${tokenName(to)}`,
  amountDisplay: `${from === "USDC" ? "" : "+"}${usdcAmount(usdc)} USDC`,
});

const topUp = (usdc: bigint): Activity => ({
  service: "VEVOZAVO",
  activityType: "TOP_UP_COMPLETED",
  headline: "Card topped up",
  subline: "Zorvi Card",
  amountDisplay: `+${usdcAmount(usdc)} USDC`,
  fiatDisplay: dollars(usdc),
});

const points = (count: number, reason: string): Activity => ({
  service: "POINTS",
  activityType: "POINTS_EARNED",
  headline: "Points earned",
  subline: reason,
  amountDisplay: `+${count} pts`,
});

/** The recent activity that the home screen rotates through. */
const service = (world: World) => {
  const entries: { personId: string; time: number; id: string; activity: Activity }[] = [];

  function record({ id: personId }: Person, activity: Activity, time = world.clock.now()) {
    entries.unshift({ personId, time, id: randomUUID(), activity });
  }

  const ann = world.people[0]!;
  record(ann, swap("USDC", "BTC", 100_000_000n), world.clock.now() - 9 * day);
  record(ann, points(10, "Daily check-in"), world.clock.now() - 2 * day - hour);

  const { on } = world.events;
  on("swapMade", ({ person, fromSymbol, toSymbol, usdc }) =>
    record(person, swap(fromSymbol, toSymbol, usdc)),
  );
  on("cardToppedUp", ({ person, usdc }) => record(person, topUp(usdc)));
  on("pointsAwarded", (event) => record(event.person, points(event.points, event.reason)));
  on("cardPurchase", ({ person, usdc, merchant }) =>
    record(person, {
      service: "VEVOZAVO",
      activityType: "SPEND_COMPLETED",
      headline: merchant,
      subline: "Zorvi Card",
      amountDisplay: `-${usdcAmount(usdc)} USDC`,
      fiatDisplay: dollars(usdc),
    }),
  );
  on("moneyReceived", ({ person, symbol, amount }) =>
    record(person, {
      service: "WALLET",
      activityType: "TRANSFER_RECEIVED",
      headline: "Money received",
      subline: "Current Account",
      amountDisplay: `+${tokens(amount, symbol)}`,
    }),
  );
  on("prizeWon", ({ person, source, symbol, amount }) =>
    record(person, {
      service: source,
      activityType: "PRIZE_WON",
      headline: "Prize won",
      subline: drawNames[source],
      amountDisplay: `+${tokens(amount, symbol)}`,
    }),
  );

  return {
    record,
    routes: {
      "GET /backend/v1/bff/home/status-carousel": (call: Call) => {
        const person = signedIn(world, call);
        const items = entries
          .filter(({ personId }) => personId === person.id)
          .slice(0, shownCount)
          .map(({ id, time, activity }) => ({
            id,
            fiatDisplay: "",
            occurredAt: new Date(time).toISOString(),
            ...activity,
          }));
        return ok({ items });
      },
    },
  };
};

export default service;
