import { randomUUID } from "node:crypto";
import type { Person } from "../people";
import { ok, type Call, type World } from "../world";
import { signedIn } from "./session";

export interface Earning {
  id: string;
  personId: string;
  points: number;
  /** The name under which the user sees it. */
  reason: string;
  time: number;
}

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
  const earnings: Earning[] = [];

  function balanceOf({ id }: Person) {
    const balance = balances.get(id) ?? open(0);
    balances.set(id, balance);
    return balance;
  }

  return {
    award(person: Person, points: number, reason: string) {
      if (points === 0) return;
      balanceOf(person).totalPoint += points;
      const time = world.clock.now();
      earnings.unshift({ id: randomUUID(), personId: person.id, points, reason, time });
      world.events.emit("pointsAwarded", { person, points, reason });
    },
    earningsOf: ({ id }: Person) => earnings.filter(({ personId }) => personId === id),
    routes: {
      "GET /backend/v1/points/balance": (call: Call) => {
        const balance = balanceOf(signedIn(world, call));
        return ok({ ...balance, availablePoint: balance.totalPoint - balance.frozenPoint });
      },
    },
  };
};

export default service;
