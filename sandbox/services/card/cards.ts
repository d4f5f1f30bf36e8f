import { randomBytes, randomUUID } from "node:crypto";
import { day } from "../../clock";
import type { Person } from "../../people";
import { ok, Refusal, type Call, type World } from "../../world";
import { signedIn } from "../session";
import { isAddress } from "./applicationRules";
import applications, { isSeededHolder } from "./applications";
import { SEEDED_CARD_ID, unitsOf } from "./history";
import ledger from "./ledger";
import { merchants } from "./merchants";
import { seal, sessionKeyOf, unseal } from "./sealing";

interface Card {
  id: string;
  status: "active" | "locked" | "canceled" | "notActivated";
  number: string;
  cvc: string;
  pin: string;
  expirationMonth: string;
  expirationYear: string;
  limit: { amount: number; frequency: string };
  billing?: unknown;
}

/** A person's cards get the well-known test numbers, in turn. */
const testNumbers = ["4111111111111111", "4012888888881881", "4242424242424242"];

const isCents = (value: unknown): value is number => Number.isInteger(value) && Number(value) > 0;

const recordOf = ({ id, status, number, expirationMonth, expirationYear, limit }: Card) => ({
  id,
  type: "virtual",
  status,
  last4: number.slice(-4),
  expirationMonth,
  expirationYear,
  limit,
  tokenWallets: [],
});

/** The cards that the card platform has issued. */
const service = (world: World) => {
  const cards = new Map<string, Card[]>();
  /** The backend's copy, which misses what the card platform did until it is asked to synchronise. */
  const copies = new Map<string, Card[]>();
  const settings = { failsToCancel: false };

  function newCard(turn: number, limit: number): Card {
    const today = new Date(world.clock.now());
    return {
      id: randomUUID(),
      status: "active",
      number: testNumbers[turn % testNumbers.length]!,
      cvc: String(123 + 111 * (turn % 7)),
      pin: "0000",
      expirationMonth: String(today.getMonth() + 1).padStart(2, "0"),
      expirationYear: String(today.getFullYear() + 4),
      limit: { amount: limit, frequency: "per24HourPeriod" },
    };
  }

  /** Newest first: the first is the current card. */
  function cardsOf(person: Person) {
    if (!cards.has(person.id)) {
      const isHolder = isSeededHolder(world, person);
      cards.set(person.id, isHolder ? [{ ...newCard(0, 50_000), id: SEEDED_CARD_ID }] : []);
    }
    return cards.get(person.id)!;
  }

  function issue(person: Person, limit: number) {
    const card = newCard(cardsOf(person).length, limit);
    cardsOf(person).unshift(card);
    return card;
  }

  function currentCard(person: Person) {
    const [card] = cardsOf(person);
    if (!card) throw new Refusal(404, "Card not found");
    return card;
  }

  function copyOf(person: Person, isSynchronised = false) {
    if (isSynchronised || !copies.has(person.id)) {
      copies.set(
        person.id,
        cardsOf(person).map((card) => ({ ...card })),
      );
    }
    return copies.get(person.id)!;
  }

  /** The backend stores the card that the platform has answered with, and gives it to the app. */
  function answerWith(card: Card, person: Person) {
    const others = copyOf(person).filter(({ id }) => id !== card.id);
    copies.set(person.id, [{ ...card }, ...others]);
    return ok(recordOf(card));
  }

  const knownCards = (call: Call) =>
    copyOf(signedIn(world, call), call.query.get("syncWithRemote") === "true").map(recordOf);

  const callersCard = (call: Call) => currentCard(signedIn(world, call));

  /** A merchant charges the current card. Gives the reason when the purchase is declined. */
  function purchase(person: Person, cents: number, merchant = merchants[0]!.name) {
    const { id: cardId, status, limit } = currentCard(person);
    const { book, purchasesOf, spendingPowerOf } = world.use(ledger);
    const spentToday = purchasesOf(person)
      .filter(({ at }) => at > world.clock.now() - day)
      .reduce((sum, earlier) => sum + earlier.cents, 0);
    let refusal: string | undefined;
    if (spentToday + cents > limit.amount) refusal = "the daily limit is reached";
    if (cents > spendingPowerOf(person)) refusal = "the card holds too little";
    if (status !== "active") refusal = `the card is ${status}`;

    const units = unitsOf(cents);
    book(person, { type: "spend", units, cardId, merchant, isDeclined: !!refusal });
    if (!refusal && cents > 0) {
      const shown = merchants.find(({ name }) => name === merchant)?.enrichedName ?? merchant;
      world.events.emit("cardPurchase", { person, usdc: units, merchant: shown });
    }
    return refusal;
  }

  return {
    settings,
    cardsOf,
    cardOf: (person: Person): Card | undefined => cardsOf(person)[0],
    purchase,

    routes: {
      "GET /backend/vevozavo/card": (call: Call) => {
        const [card] = knownCards(call);
        if (!card) throw new Refusal(404, "Card not found");
        return ok(card);
      },
      "GET /backend/vevozavo/cards": (call: Call) => ok(knownCards(call)),

      "POST /backend/vevozavo/card/activate": (call: Call) => {
        const person = signedIn(world, call);
        const limitValue: unknown = call.body?.limitValue;
        if (!isCents(limitValue)) throw new Refusal(400, "limitValue must be whole cents");
        if (world.use(applications).applicationOf(person)?.applicationStatus !== "approved") {
          throw new Refusal(403, "The application has not been approved");
        }
        if (cardsOf(person).length > 0) throw new Refusal(409, "The card is already activated");
        const card = issue(person, limitValue);
        world.events.emit("cardActivated", { person });
        return answerWith(card, person);
      },

      "PATCH /backend/vevozavo/card": (call: Call) => {
        const person = signedIn(world, call);
        const card = currentCard(person);
        const { status = card.status, limit = card.limit, billing } = call.body ?? {};
        if (card.status === "canceled") throw new Refusal(400, "The card is cancelled");
        if (status !== "active" && status !== "locked") throw new Refusal(400, "Unknown status");
        if (!isCents(limit.amount) || !limit.frequency) throw new Refusal(400, "Invalid limit");
        if (billing && !isAddress(billing)) throw new Refusal(400, "Invalid billing address");
        return answerWith(Object.assign(card, { status, limit }, billing && { billing }), person);
      },

      "POST /backend/vevozavo/card/replace": (call: Call) => {
        const person = signedIn(world, call);
        const old = currentCard(person);
        if (old.status !== "active") throw new Refusal(400, "Only an active card can be replaced");
        copyOf(person);
        const card = issue(person, old.limit.amount);
        if (settings.failsToCancel) {
          settings.failsToCancel = false;
          const errorCode = "VEVOZAVO_REPLACE_OLD_CARD_CANCEL_FAILED";
          throw new Refusal(502, "The old card could not be cancelled", errorCode);
        }
        old.status = "canceled";
        return answerWith(card, person);
      },

      "GET /backend/vevozavo/card/secrets": (call: Call) => {
        const { number, cvc } = callersCard(call);
        const key = sessionKeyOf(call);
        // The length of the initialisation vector is promised to nobody.
        return ok({ encryptedPan: seal(number, key, 16), encryptedCvc: seal(cvc, key, 12) });
      },

      "GET /backend/vevozavo/card/pin": (call: Call) => {
        const { pin } = callersCard(call);
        const block = `2${pin.length.toString(16)}${pin}`.padEnd(16, "F");
        return ok({ encryptedPin: seal(block, sessionKeyOf(call), 16) });
      },

      "PUT /backend/vevozavo/card/pin": (call: Call) => {
        const card = callersCard(call);
        const block = unseal(call.body?.encryptedPin, sessionKeyOf(call));
        const [, length = "", pin = ""] = /^2([4-9a-c])(\d+)F+$/.exec(block) ?? [];
        if (block.length !== 16 || parseInt(length, 16) !== pin.length) {
          throw new Refusal(400, "Invalid PIN block");
        }
        if (/^(\d)\1+$/.test(pin) || "0123456789".includes(pin)) {
          throw new Refusal(400, "This PIN is too easy to guess");
        }
        card.pin = pin;
        return ok();
      },

      "GET /backend/vevozavo/card/processor-details": (call: Call) =>
        ok({
          processorCardId: `processor-${callersCard(call).id}`,
          timeBasedSecret: randomBytes(8).toString("hex"),
        }),
    },
  };
};

export default service;
