import { randomUUID } from "node:crypto";
import { hour } from "../../clock";
import type { Person } from "../../people";
import { ok, Refusal, type Call, type World } from "../../world";
import { signedIn } from "../session";
import { isSeededHolder } from "./applications";
import { centsOf, seededEntries, type Entry } from "./history";
import { merchantIcon, spendDetailsOf } from "./merchants";

const SETTLES_AFTER = 4 * hour;

/** Each card holder's account at the card platform: collateral in and out, and purchases. */
const service = (world: World) => {
  const accounts = new Map<string, Entry[]>();

  /** Newest first. */
  function entriesOf(person: Person) {
    let entries = accounts.get(person.id);
    if (!entries) {
      entries = isSeededHolder(world, person) ? seededEntries(world.clock.now()) : [];
      accounts.set(person.id, entries);
    }
    return entries.sort((a, b) => b.at - a.at);
  }

  function book(person: Person, entry: Omit<Entry, "id" | "at">) {
    entriesOf(person).unshift({ ...entry, id: randomUUID(), at: world.clock.now() });
  }

  /** In cents: the collateral less what was spent. */
  const spendingPowerOf = (person: Person) =>
    centsOf(
      entriesOf(person)
        .filter(({ isDeclined }) => !isDeclined)
        .reduce((sum, { type, units }) => (type === "spend" ? sum - units : sum + units), 0n),
    );

  function recordOf({ id, type, units, at, merchant = "", isDeclined }: Entry, { headers }: Call) {
    const amount = centsOf(units);
    const time = new Date(at).toISOString();
    if (type === "collateral") return { id, type, collateral: { amount, postedAt: time } };
    const isPosted = world.clock.now() >= at + SETTLES_AFTER;
    const spend = {
      amount,
      status: isDeclined ? "declined" : isPosted ? "completed" : "pending",
      authorizedAt: time,
      ...(isPosted && !isDeclined && { postedAt: new Date(at + SETTLES_AFTER).toISOString() }),
      ...spendDetailsOf(merchant, headers.host),
    };
    return { id, type, spend };
  }

  function matching(person: Person, query: URLSearchParams) {
    const types = query.getAll("type");
    const bound = (name: string, otherwise: number) => {
      const time = query.has(name) ? Date.parse(query.get(name)!) : otherwise;
      if (Number.isNaN(time)) throw new Refusal(400, `${name} must be a date`);
      return time;
    };
    const [after, before] = [bound("authorizedAfter", 0), bound("authorizedBefore", Infinity)];
    return entriesOf(person).filter(
      (entry) =>
        (types.length === 0 || types.includes(entry.type)) &&
        entry.at >= after &&
        entry.at <= before &&
        (["cardId", "transactionHash"] as const).every(
          (name) => !query.has(name) || query.get(name) === entry[name],
        ),
    );
  }

  return {
    entriesOf,
    book,
    spendingPowerOf,
    /** Without refunds and declined purchases. */
    purchasesOf: (person: Person) =>
      entriesOf(person)
        .filter(({ type, units, isDeclined }) => type === "spend" && units > 0n && !isDeclined)
        .map(({ id, units, at }) => ({ id, cents: centsOf(units), at })),

    routes: {
      "GET /backend/vevozavo/users/balances": (call: Call) => {
        const spendingPower = spendingPowerOf(signedIn(world, call));
        return ok({ spendingPower, creditLimit: spendingPower });
      },

      "GET /backend/vevozavo/transactions": (call: Call) => {
        const entries = matching(signedIn(world, call), call.query);
        // Unlike the backend's own lists, this one takes the bare id of the last record as its cursor.
        const cursor = call.query.get("cursor");
        const start = entries.findIndex(({ id }) => id === cursor) + 1;
        if (cursor !== null && start === 0) throw new Refusal(400, "Invalid cursor");
        const page = entries.slice(start, start + Number(call.query.get("limit") ?? 20));
        return ok(page.map((entry) => recordOf(entry, call)));
      },

      "GET /backend/vevozavo/transactions/:id": (call: Call) => {
        const entry = entriesOf(signedIn(world, call)).find(({ id }) => id === call.params.id);
        if (!entry) throw new Refusal(404, "Transaction not found");
        return ok(recordOf(entry, call));
      },

      "GET /merchants/:file": merchantIcon,
    },
  };
};

export default service;
