import { numberedPage } from "../../paging";
import { ok, Refusal, type Call, type World } from "../../world";
import exclusiveCampaigns from "../ambassador/exclusive/campaigns";
import ledger, { rewardRecordOf } from "../ambassador/ledger";
import profiles from "../ambassador/profiles";
import { iso } from "../ambassador/records";
import referrals from "../ambassador/referrals";
import { signedInAdmin } from "../session";

const SIMULATED_SPEND_CENTS = 10_000;

/** Staff grant creator access, look creators up, and fake the card events that earn rewards. */
const service = (world: World) => {
  const creators = world.use(profiles);
  const referred = world.use(referrals);
  const books = world.use(ledger);

  function personByEmail(call: Call) {
    signedInAdmin(world, call);
    const email: unknown = call.body?.email;
    if (typeof email !== "string") throw new Refusal(400, "email is required");
    const person = referred.members().find((one) => one.email === email.toLowerCase());
    if (!person) throw new Refusal(404, "User not found");
    return person;
  }

  function creatorInPath(call: Call) {
    signedInAdmin(world, call);
    const creator = creators.all().find(({ person }) => person.id === call.params["userId"]);
    if (!creator) throw new Refusal(404, "Ambassador profile not found");
    return creator.person;
  }

  function simulate(call: Call, kind: "cardActivation" | "firstSpend") {
    const person = personByEmail(call);
    const isSpend = kind === "firstSpend";
    const { enter } = world.use(exclusiveCampaigns);
    const ambassadorReward = books.rewardCard(person, kind);
    const daverizuzEntry = isSpend
      ? enter(person, "VEVOZAVO_FIRST_SPEND", SIMULATED_SPEND_CENTS)
      : enter(person, "VEVOZAVO_CARD_ACTIVATE");
    // This comes last, because the ledger and the draw seed themselves from these times.
    const binding = referred.bindingOf(person);
    if (binding) binding[isSpend ? "firstSpendAt" : "cardActivatedAt"] ??= world.clock.now();
    return ok({
      userId: person.id,
      ambassadorReward,
      daverizuzEntry,
      ...(isSpend && { spendAmountCents: SIMULATED_SPEND_CENTS }),
    });
  }

  return {
    routes: {
      "POST /backend/v1/admin/ambassador/flag": (call: Call) => {
        creators.appoint(personByEmail(call));
        return ok();
      },

      "DELETE /backend/v1/admin/ambassador/users/:userId/flag": (call: Call) => {
        creators.revoke(creatorInPath(call));
        return ok();
      },

      "GET /backend/v1/admin/ambassador/users": (call: Call) => {
        signedInAdmin(world, call);
        const direction = call.query.get("sortOrder") === "asc" ? 1 : -1;
        const rows = creators
          .all()
          .filter(({ isActive }) => isActive)
          .sort((a, b) => direction * (a.since - b.since))
          .map(({ person, since }) => {
            const { paid, unpaid } = books.balanceOf(person);
            return {
              userId: person.id,
              email: person.email,
              ...creators.profileOf(person),
              totalUnpaidUsdCents: String(unpaid),
              totalPaidUsdCents: String(paid),
              ambassadorSinceAt: iso(since),
            };
          });
        return ok(numberedPage(rows, call.query));
      },

      "GET /backend/v1/admin/ambassador/users/:userId/profile": (call: Call) =>
        ok(creators.profileOf(creatorInPath(call))),

      "GET /backend/v1/admin/ambassador/users/:userId/referrals": (call: Call) =>
        ok(referred.boundPage(creatorInPath(call), call.query)),

      "GET /backend/v1/admin/ambassador/reward-records": (call: Call) => {
        signedInAdmin(world, call);
        const newestFirst = [...books.rewards()].sort((a, b) => b.at - a.at);
        return ok(numberedPage(newestFirst.map(rewardRecordOf), call.query));
      },

      "GET /backend/v1/admin/ambassador/reward-records/:id": (call: Call) => {
        signedInAdmin(world, call);
        const reward = books.rewards().find(({ id }) => id === call.params["id"]);
        if (!reward) throw new Refusal(404, "Reward record not found");
        return ok(rewardRecordOf(reward));
      },

      "POST /backend/v1/admin/ambassador/simulations/vevozavo/card-activate": (call: Call) =>
        simulate(call, "cardActivation"),

      "POST /backend/v1/admin/ambassador/simulations/vevozavo/first-spend": (call: Call) =>
        simulate(call, "firstSpend"),
    },
  };
};

export default service;
