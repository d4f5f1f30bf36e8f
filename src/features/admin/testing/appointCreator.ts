import ledgerService from "../../../../sandbox/services/ambassador/ledger";
import profiles from "../../../../sandbox/services/ambassador/profiles";
import { rewardTypes } from "../../../../sandbox/services/ambassador/records";
import type { World } from "../../../../sandbox/world";

let count = 0;

/** A new creator who is owed $12.34. */
export function appointCreator(world: World) {
  const books = world.use(ledgerService);
  const person = { ...world.people[1]!, id: `creator-${++count}` };
  const earn = (cents: number) =>
    books.rewards().push({
      id: `reward-${books.rewards().length}`,
      ambassador: person,
      from: world.people[0]!,
      type: rewardTypes.feeCollection,
      cents,
      at: 0,
    });
  earn(1234);
  world.use(profiles).appoint(person);
  return { person, books, earn };
}
