import { toUnits } from "../../chains/networks";
import { action, PERSON } from "../../control/actions";
import { Refusal, type World } from "../../world";
import applications, { decisions } from "./applications";
import cards from "./cards";
import ledger from "./ledger";
import { merchants } from "./merchants";
import statements from "./statements";

function centsOf(dollars: string) {
  if (!/^-?\d+(\.\d\d?)?$/.test(dollars))
    throw new Refusal(400, "amount must be dollars and cents");
  return Number(toUnits(dollars, 2));
}

/** The card platform and the merchants, as a person plays them on the control page. */
const service = (world: World) => ({
  controls: {
    title: "Card",
    status: () =>
      world.people.flatMap((person) => {
        const application = world.use(applications).applicationOf(person);
        if (!application) return [];
        const card = world.use(cards).cardOf(person);
        const dollars = (world.use(ledger).spendingPowerOf(person) / 100).toFixed(2);
        return card
          ? `${person.email}: card ${card.status}, $${dollars} to spend`
          : `${person.email}: application ${application.applicationStatus ?? "not submitted"}`;
      }),
    actions: [
      action(
        "Decide a card application",
        { person: PERSON, decision: decisions, reason: "" },
        ({ person, decision, reason }) =>
          world.use(applications).decide(person, decision as (typeof decisions)[number], reason),
      ),
      action(
        "Make a purchase",
        { person: PERSON, amount: "12.50", merchant: merchants.map(({ name }) => name) },
        ({ person, amount, merchant }) => {
          const refusal = world.use(cards).purchase(person, centsOf(amount), merchant);
          return refusal ? `Declined: ${refusal}.` : "Paid.";
        },
      ),
      action("Leave the next replaced card uncancelled", {}, () => {
        world.use(cards).settings.failsToCancel = true;
      }),
      action("Fail the next card statement", {}, () => {
        world.use(statements).settings.failsNext = true;
      }),
    ],
  },
});

export default service;
