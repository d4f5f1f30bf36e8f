import { randomUUID } from "node:crypto";
import { day } from "../clock";
import type { Person } from "../people";
import { ok, Refusal, type Call, type World } from "../world";
import { signedIn } from "./session";

export interface Earning {
  id: string;
  personId: string;
  points: number;
  /** The name under which the user sees it. */
  reason: string;
  time: number;
}

/** Newest first. The 45 of them add up to the 1,250 points with which the seeded people start. */
const pastEarnings = [
  ...Array.from({ length: 42 }, (_, n) =>
    n % 6 === 2
      ? { reason: "Invite a friend", points: 50 }
      : { reason: "Daily check-in", points: 10 },
  ),
  { reason: "Make your first swap", points: 150 },
  { reason: "Add money for the first time", points: 200 },
  { reason: "Welcome to Zorvi", points: 200 },
];

/** Everybody's points. */
const service = (world: World) => {
  const open = (totalPoint: number) => ({
    totalPoint,
    frozenPoint: 0,
    usedPoint: 0,
    tier: "BRONZE",
  });
  const balances = new Map(world.people.map(({ id }) => [id, open(1250)]));

  /** Newest first. */
  const earnings: Earning[] = world.people.flatMap(({ id }) =>
    pastEarnings.map((earning, n) => ({
      ...earning,
      id: `${id}-${n}`,
      personId: id,
      time: Math.round(world.clock.now() - (2 + 8.3 * n) * day),
    })),
  );
  const earningsOf = ({ id }: Person) => earnings.filter(({ personId }) => personId === id);

  function balanceOf({ id }: Person) {
    const balance = balances.get(id) ?? open(0);
    balances.set(id, balance);
    return balance;
  }

  const availableOf = (person: Person) =>
    balanceOf(person).totalPoint - balanceOf(person).frozenPoint;

  return {
    availableOf,
    award(person: Person, points: number, reason: string) {
      if (points === 0) return;
      balanceOf(person).totalPoint += points;
      const time = world.clock.now();
      earnings.unshift({ id: randomUUID(), personId: person.id, points, reason, time });
      world.events.emit("pointsAwarded", { person, points, reason });
    },
    earningsOf,
    routes: {
      "GET /backend/v1/points/earnings": (call: Call) => {
        const all = earningsOf(signedIn(world, call));
        const skip = Number(call.query.get("skip") ?? 0);
        const take = Number(call.query.get("take") ?? 20);
        if (![skip, take].every((count) => Number.isInteger(count) && count >= 0)) {
          throw new Refusal(400, "skip and take must be whole numbers");
        }
        return ok(
          all.slice(skip, skip + take).map(({ id, points, reason, time }) => ({
            id,
            earnedPoint: points,
            campaign: { name: reason },
            createdAt: new Date(time).toISOString(),
          })),
        );
      },
      "GET /backend/v1/points/balance": (call: Call) => {
        const person = signedIn(world, call);
        return ok({ ...balanceOf(person), availablePoint: availableOf(person) });
      },
    },
  };
};

export default service;
