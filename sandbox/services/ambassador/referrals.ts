import { randomUUID } from "node:crypto";
import { createListeners } from "../../chains/transfers";
import { cursorPage } from "../../paging";
import type { Person } from "../../people";
import { ok, Refusal, type Call, type World } from "../../world";
import { signedIn } from "../session";
import profiles from "./profiles";
import { iso, periodOf, type Referral } from "./records";
import { seeded } from "./seed";

/** The one record of who referred whom, by an ambassador's code or by any invitation. */
const service = (world: World) => {
  const creators = world.use(profiles);
  const all = () => world.use(seeded).programme().referrals;
  const bindListeners = createListeners<Referral>();

  const referralOf = (person: Person) => all().find((one) => one.person === person);

  function bindingOf(person: Person) {
    const referral = referralOf(person);
    return referral?.source === "AMBASSADOR" ? referral : undefined;
  }

  /** Newest first. */
  const referredBy = (person: Person) =>
    all()
      .filter(({ referrer }) => referrer === person)
      .sort((a, b) => b.at - a.at);

  function add(person: Person, referrer: Person, source: Referral["source"]) {
    all().push({ id: randomUUID(), person, referrer, source, at: world.clock.now() });
    return all().at(-1)!;
  }

  /** A binding is final, and it replaces a plain invitation. */
  function bind(person: Person, inviteCode: string) {
    if (bindingOf(person)) throw new Refusal(409, "You already have a referrer");
    const referrer = creators.findByCode(inviteCode).person;
    if (referrer === person) throw new Refusal(400, "You cannot use your own invite code");
    if (bindingOf(referrer)?.referrer === person) {
      throw new Refusal(400, "You cannot join a creator you referred");
    }
    const invitation = referralOf(person);
    if (invitation) all().splice(all().indexOf(invitation), 1);
    const binding = add(person, referrer, "AMBASSADOR");
    bindListeners.emit(binding);
    return binding;
  }

  world.events.on("invitationAccepted", ({ person, inviter, source }) => {
    if (!referralOf(person)) add(person, inviter, source);
  });
  world.events.on("cardActivated", ({ person }) => {
    const referral = referralOf(person);
    if (referral) referral.cardActivatedAt ??= world.clock.now();
  });
  world.events.on("cardPurchase", ({ person }) => {
    const referral = referralOf(person);
    if (referral) referral.firstSpendAt ??= world.clock.now();
  });

  const userOf = (person: Person) => ({
    id: person.id,
    username: person.username,
    email: person.email,
    avatarUrl: person.avatarUrl,
    isAmbassador: creators.isAmbassador(person),
  });

  const recordOf = ({ id, person, at }: Referral) => ({
    id,
    user: userOf(person),
    occurredAt: iso(at),
  });

  const bindingRecordOf = ({ referrer, at }: Referral) => ({
    inviteCode: creators.ambassadorOf(referrer)?.inviteCode,
    ambassadorUsername: referrer.username,
    boundAt: iso(at),
  });

  const isCreator = ({ person }: Referral) => creators.isAmbassador(person);

  function downlinesOf(person: Person, query: URLSearchParams) {
    const type = query.get("downlineType");
    if (type && type !== "AMBASSADOR" && type !== "NON_AMBASSADOR") {
      throw new Refusal(400, "Unknown downlineType");
    }
    const isInPeriod = periodOf(query, "referralStartTime", "referralEndTime");
    const everyone = referredBy(person);
    const filtered = everyone.filter(
      (one) => isInPeriod(one.at) && (!type || isCreator(one) === (type === "AMBASSADOR")),
    );
    const { items, nextCursor } = cursorPage(filtered, query);
    return {
      items: items.map(recordOf),
      nextCursor,
      totalCount: everyone.length,
      ambassadorCount: everyone.filter(isCreator).length,
      filteredCount: filtered.length,
      filteredAmbassadorCount: filtered.filter(isCreator).length,
    };
  }

  function uplineOf(person: Person) {
    const referrer = referralOf(person)?.referrer;
    return {
      meIsAmbassador: creators.isAmbassador(person),
      upline: referrer ? userOf(referrer) : null,
    };
  }

  /** One page of the users bound to an ambassador, by the query's `cursor`, `limit` and `search`. */
  function boundPage(ambassador: Person, query: URLSearchParams) {
    const search = query.get("search")?.toLowerCase() ?? "";
    const found = referredBy(ambassador).filter(
      ({ source, person }) =>
        source === "AMBASSADOR" && `${person.username} ${person.email}`.includes(search),
    );
    const { items, nextCursor } = cursorPage(found, query);
    return { items: items.map(recordOf), nextCursor };
  }

  return {
    all,
    bindingOf,
    referredBy,
    bind,
    boundPage,
    onBind: bindListeners.add,
    /** Everybody the programme knows, including the seeded people who never sign in. */
    members: () => [
      ...new Set([...world.people, ...all().flatMap((one) => [one.person, one.referrer])]),
    ],

    routes: {
      "GET /backend/v1/ambassador/referrals/me": (call: Call) => {
        const binding = bindingOf(signedIn(world, call));
        if (!binding) throw new Refusal(404, "Referral not found");
        return ok({ referral: bindingRecordOf(binding) });
      },

      "POST /backend/v1/ambassador/referrals": (call: Call) => {
        const person = signedIn(world, call);
        const inviteCode: unknown = call.body?.inviteCode;
        if (typeof inviteCode !== "string") throw new Refusal(400, "inviteCode is required");
        return ok({ referral: bindingRecordOf(bind(person, inviteCode)) });
      },

      "GET /backend/v1/ambassador/referrals": (call: Call) =>
        ok(boundPage(creators.caller(call).person, call.query)),

      "GET /backend/v1/universal-referrals/me/downlines": (call: Call) =>
        ok(downlinesOf(signedIn(world, call), call.query)),

      "GET /backend/v1/universal-referrals/me/upline": (call: Call) =>
        ok(uplineOf(signedIn(world, call))),

      "GET /backend/v1/universal-referrals/me/network": (call: Call) => {
        const person = signedIn(world, call);
        const { items, ...rest } = downlinesOf(person, call.query);
        return ok({ ...uplineOf(person), ...rest, downlines: items });
      },
    },
  };
};

export default service;
