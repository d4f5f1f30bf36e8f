import type { Person } from "../people";
import { ok, type Call, type World } from "../world";
import { signedIn } from "./session";

/** Everybody's points. */
const service = (world: World) => {
  const open = (totalPoint: number) => ({
    totalPoint,
    frozenPoint: 0,
    usedPoint: 0,
    tier: "BRONZE",
  });
  const balances = new Map(world.people.map(({ id }) => [id, open(1250)]));

  function balanceOf({ id }: Person) {
    const balance = balances.get(id) ?? open(0);
    balances.set(id, balance);
    return balance;
  }

  return {
    award: (person: Person, points: number) => void (balanceOf(person).totalPoint += points),
    routes: {
      "GET /backend/v1/points/balance": (call: Call) => {
        const balance = balanceOf(signedIn(world, call));
        return ok({ ...balance, availablePoint: balance.totalPoint - balance.frozenPoint });
      },
    },
  };
};

export default service;
